import type { ModuleRoute } from '@/core/constants'
import type { PageQuery } from '@/core/server/server'
import type { AnyTemplate, DraftOf } from '../../templates/records'
import { openAsRole } from '@/users/openAsRole'

/** Requests for one kind of templates. */
export interface TemplateService<Template extends AnyTemplate> {
  getTemplates: (page: PageQuery) => Promise<{ results: Template[] }>
  getTemplateById: (id: Template['id']) => Promise<Template>
  /** Makes a draft final, so that it can be started. */
  saveTemplate: (template: DraftOf<Template>) => Promise<Template>
  saveAsDraftTemplate: (template: DraftOf<Template>) => Promise<Template>
  hideTemplateById: (id: Template['id']) => Promise<Template>
  makeVisibleTemplateById: (id: Template['id']) => Promise<Template>
  deleteTemplateById: (id: Template['id']) => Promise<unknown>
}

/** One kind of templates, with its requests, dialogs and pages. */
export interface TemplateKind<Template extends AnyTemplate> {
  /** The module that has the pages. */
  module: ModuleRoute
  service: TemplateService<Template>
  /** The dialogs return the saved template. */
  modal: Record<'edit' | 'clone', (template: Template) => Promise<Template | undefined>>
}

/** The template's page. */
export const addressOf = <Template extends AnyTemplate>({ module }: TemplateKind<Template>, { id }: Template) => ({
  module,
  screen: 'template',
  target: { params: { id } },
})

export function openTemplate<Template extends AnyTemplate>(kind: TemplateKind<Template>, template: Template) {
  const { module, screen, target } = addressOf(kind, template)
  return openAsRole(module, screen, target)
}
