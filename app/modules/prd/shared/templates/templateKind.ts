import type { ModuleRoute } from '@/core/constants'
import type { PageQuery } from '@/core/server/server'
import type { AnyTemplate, DraftOf } from '../../templates/records'
import { openAsRole } from '@/users/openAsRole'

/** The server's side of one kind of templates. */
export interface TemplateService<Template extends AnyTemplate> {
  getTemplates: (page: PageQuery) => Promise<{ results: Template[] }>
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
  /** Where their pages are. */
  module: ModuleRoute
  service: TemplateService<Template>
  /** Its dialogs give the template as it was saved. */
  modal: Record<'edit' | 'clone', (template: Template) => Promise<Template | undefined>>
}

/** Its page among those of the module. */
export const addressOf = <Template extends AnyTemplate>({ module }: TemplateKind<Template>, { id }: Template) => ({
  module,
  screen: 'template',
  target: { params: { id } },
})

export function openTemplate<Template extends AnyTemplate>(kind: TemplateKind<Template>, template: Template) {
  const { module, screen, target } = addressOf(kind, template)
  return openAsRole(module, screen, target)
}
