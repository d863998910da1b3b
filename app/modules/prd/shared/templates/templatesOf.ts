import type { AnyTemplate, DraftOf } from '../../templates/records'
import { get, getPage, type PageQuery, postFor, put, putFor, remove, saveFor } from '@/core/server/server'

/** What the server does with the templates of one kind, whose addresses begin alike; `whole` makes of an answer what its type says. */
export function templatesOf<Template extends AnyTemplate, Query extends object>(base: () => string, whole: (template: Template) => Template) {
  const path = (rest = '') => `${base()}${rest}`
  const changed = async (answer: Promise<Template>) => whole(await answer)
  type Id = Template['id']
  return {
    async getTemplates(page?: PageQuery, filter?: Query) {
      const found = await getPage<Template>(path(), page, filter)
      return { ...found, results: found.results.map(whole) }
    },
    getTemplateById: (id: Id) => changed(get<Template>(path('/:id'), { id })),
    /** As final: it can be started from now on, unless it is hidden. */
    saveTemplate: (template: DraftOf<Template>) => changed(saveFor<Template>(path(), template)),
    saveAsDraftTemplate: (template: DraftOf<Template>) => changed(template.id
      ? putFor<Template>(path('/:id/draft'), template, { id: template.id })
      : postFor<Template>(path('/draft'), template)),
    hideTemplateById: (id: Id) => changed(putFor<Template>(path('/:id/hide'), {}, { id })),
    makeVisibleTemplateById: (id: Id) => changed(putFor<Template>(path('/:id/makeVisible'), {}, { id })),
    deleteTemplateById: (id: Id) => remove(path('/:id'), { id }),
  }
}

/** One stage by itself, at the place that its number names; the server numbers the others. */
export function templateStagesOf<OwnerId extends string | number, Stage extends { id?: string | number }>(base: () => string) {
  const path = (rest = '') => `${base()}/:ownerId/stages${rest}`
  type StageId = NonNullable<Stage['id']>
  return {
    save: (ownerId: OwnerId, stage: Stage) => saveFor<Stage>(path(), stage, { ownerId }),
    remove: (ownerId: OwnerId, id: StageId) => remove(path('/:id'), { ownerId, id }),
    moveUp: (ownerId: OwnerId, id: StageId) => put(path('/:id/up'), {}, { ownerId, id }),
    moveDown: (ownerId: OwnerId, id: StageId) => put(path('/:id/down'), {}, { ownerId, id }),
  }
}
