import type { Id } from '@/core/ids'
import type { AnyTemplate, DraftOf, TemplateStage, TemplateStageId } from '../../templates/records'
import { get, getPage, type PageQuery, postFor, put, putFor, remove, saveFor } from '@/core/server/server'

/** What the server does with the templates of one kind, whose addresses begin alike; `whole` makes of an answer what its type says. */
export function templatesOf<Template extends AnyTemplate, Query extends object>(base: () => string, whole: (template: Template) => Template) {
  const path = (rest = '') => `${base()}${rest}`
  const changed = async (answer: Promise<Template>) => whole(await answer)
  type TemplateId = Template['id']
  return {
    getTemplates: async (page?: PageQuery, filter?: Query) => {
      const found = await getPage<Template>(path(), page, filter)
      return { ...found, results: found.results.map(whole) }
    },
    getTemplateById: (id: TemplateId) => changed(get<Template>(path('/:id'), { id })),
    /** As final: it can be started from now on, unless it is hidden. */
    saveTemplate: (template: DraftOf<Template>) => changed(saveFor<Template>(path(), template)),
    saveAsDraftTemplate: (template: DraftOf<Template>) => changed(template.id
      ? putFor<Template>(path('/:id/draft'), template, { id: template.id })
      : postFor<Template>(path('/draft'), template)),
    hideTemplateById: (id: TemplateId) => changed(putFor<Template>(path('/:id/hide'), {}, { id })),
    makeVisibleTemplateById: (id: TemplateId) => changed(putFor<Template>(path('/:id/makeVisible'), {}, { id })),
    deleteTemplateById: (id: TemplateId) => remove(path('/:id'), { id }),
  }
}

/** One stage by itself, at the place that its number names; the server numbers the others. */
export function templateStagesOf<OwnerId extends Id<string>>(base: () => string) {
  const path = (rest = '') => `${base()}/:ownerId/stages${rest}`
  return {
    save: (ownerId: OwnerId, stage: TemplateStage) => saveFor<TemplateStage>(path(), stage, { ownerId }),
    remove: (ownerId: OwnerId, id: TemplateStageId) => remove(path('/:id'), { ownerId, id }),
    moveUp: (ownerId: OwnerId, id: TemplateStageId) => put(path('/:id/up'), {}, { ownerId, id }),
    moveDown: (ownerId: OwnerId, id: TemplateStageId) => put(path('/:id/down'), {}, { ownerId, id }),
  }
}
