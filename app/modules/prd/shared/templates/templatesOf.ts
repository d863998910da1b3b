/*
 * Builds the request functions for templates and their single stages, on top of a base address
 * that the caller supplies. Responses that contain templates or stages pass through a normaliser
 * before they reach the caller. Whole templates are numbered by `withNumbers` before they are
 * sent, whereas a single stage keeps the number it carries.
 */
import type { Id } from '@/core/ids'
import type { AnyTemplate, DraftOf, TemplateStage, TemplateStageId } from '../../templates/records'
import { eachRow, type Normalise } from '@/core/server/normalise'
import { get, getPage, type PageQuery, postFor, put, putFor, remove, saveFor } from '@/core/server/server'
import { normaliseTemplateStage } from '../../normalisers'
import { withNumbers } from './stageDraft'

/** Requests for one kind of templates. `base` returns the address that they all begin with. */
export function templatesOf<Template extends AnyTemplate, Query extends object>(base: () => string, normalise: Normalise<Template>) {
  // `base` is called anew for each request, so an address that changes later is picked up.
  const path = (rest = '') => `${base()}${rest}`
  type TemplateId = Template['id']
  return {
    // The normaliser handles one template, so `eachRow` adapts it to a page of results.
    getTemplates: (page?: PageQuery, filter?: Query) => getPage<Template>(path(), page, filter).then(eachRow(normalise)),
    getTemplateById: (id: TemplateId) => get<Template>(path('/:id'), { id }).then(normalise),
    /** Makes a draft final, so that it can be started. */
    saveTemplate: (template: DraftOf<Template>) => saveFor<Template>(path(), withNumbers(template)).then(normalise),
    // A draft with an id replaces its stored version; one without, such as a new template or a
    // clone, is created.
    saveAsDraftTemplate: (template: DraftOf<Template>) =>
      (template.id
        ? putFor<Template>(path('/:id/draft'), withNumbers(template), { id: template.id })
        : postFor<Template>(path('/draft'), withNumbers(template))
      ).then(normalise),
    hideTemplateById: (id: TemplateId) => putFor<Template>(path('/:id/hide'), {}, { id }).then(normalise),
    makeVisibleTemplateById: (id: TemplateId) => putFor<Template>(path('/:id/makeVisible'), {}, { id }).then(normalise),
    deleteTemplateById: (id: TemplateId) => remove(path('/:id'), { id }),
  }
}

/** Requests for single stages. The server moves a saved stage to its `sequenceOrderNumber` and renumbers the others. */
export function templateStagesOf<OwnerId extends Id<string>>(base: () => string) {
  const path = (rest = '') => `${base()}/:ownerId/stages${rest}`
  return {
    // The number in `stage` decides where the stage ends up, so it must be set before saving.
    save: (ownerId: OwnerId, stage: TemplateStage) => saveFor<TemplateStage>(path(), stage, { ownerId }).then(normaliseTemplateStage),
    // The inner `remove` is the imported function, as a property name creates no variable.
    remove: (ownerId: OwnerId, id: TemplateStageId) => remove(path('/:id'), { ownerId, id }),
    moveUp: (ownerId: OwnerId, id: TemplateStageId) => put(path('/:id/up'), {}, { ownerId, id }),
    moveDown: (ownerId: OwnerId, id: TemplateStageId) => put(path('/:id/down'), {}, { ownerId, id }),
  }
}
