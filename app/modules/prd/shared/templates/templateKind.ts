import type { AnyTemplate, DraftOf } from '../../templates/records'

/** The server's side of one kind of templates. */
export interface TemplateService<Template extends AnyTemplate> {
  getTemplateById: (id: Template['id']) => Promise<Template>
  /** As final: it can be started from now on, unless it is hidden. */
  saveTemplate: (template: DraftOf<Template>) => Promise<Template>
  saveAsDraftTemplate: (template: DraftOf<Template>) => Promise<Template>
  hideTemplateById: (id: Template['id']) => Promise<Template>
  makeVisibleTemplateById: (id: Template['id']) => Promise<Template>
  deleteTemplateById: (id: Template['id']) => Promise<unknown>
}

/** What is done with the templates of one kind, wherever they are shown. */
export interface TemplateKind<Template extends AnyTemplate> {
  service: TemplateService<Template>
  /** Its dialogs give the template as it was saved. */
  modal: Record<'edit' | 'clone', (template: Template) => Promise<Template | undefined>>
  open: (template: Template) => unknown
}
