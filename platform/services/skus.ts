/*
 * Serves the SKUs of a group, with their lines, bill of materials and property limits. The general
 * form goes through `read`, which `resource` receives together with `view`, while activation,
 * lines and materials have their own endpoints built by `change`. Limits live under another path
 * and apply to properties found through the templates of the SKU's lines and of the items above
 * these. The handlers read and check the form before they assign to the SKU, so a refused request
 * leaves its lines, materials and limits as they were.
 */
import { userTypes } from '../../app/core/constants.ts'
import type { Call } from '../core/api.ts'
import { pageOf } from '../core/collection.ts'
import { invalidValue, isValue } from '../printouts/table.ts'
import type { Fields } from '../core/fields.ts'
import { filled } from '../core/forms.ts'
import { itemTree } from '../items/itemTree.ts'
import type { SkuRecord } from '../records.ts'
import { type Message, refuseForm, requiredField } from '../core/refusal.ts'
import { ofOwnGroup, resource } from '../core/resource.ts'
import { isAdmin, mayActAs, ownRecord, requireRight } from '../core/rights.ts'
import type { Service } from '../server.ts'
import { billOf, skuViews } from '../items/skuViews.ts'
import { tagOf } from '../organisation/tags.ts'

const taken: Message = { en: 'Another SKU has this code.', it: 'Un’altra SKU ha questo codice.' }
const twice: Message = { en: 'A material is listed twice.', it: 'Un materiale è presente due volte.' }
const invalidLimits: Message = { en: 'The lower limit is above the upper one.', it: 'Il limite inferiore supera quello superiore.' }

/**
 * Serves both the SKU form and each of its line associations. Speeds may be missing and then stay
 * null, but the conversion factor is required, and a 0 counts as missing.
 */
function readValues(body: Fields) {
  const values = {
    theoreticalSpeed: body.number('theoreticalSpeed'),
    targetSpeed: body.number('targetSpeed'),
    conversionFactor: body.number('conversionFactor') ?? 0,
  }
  // The form names its fields differently from the record, and refusals have to use the names of
  // the form.
  const labels = { theoreticalSpeed: 'theoretical_speed', targetSpeed: 'target_speed', conversionFactor: 'conversion_factor' }
  // A missing speed is checked as 0, so that null isn't reported as an invalid value.
  const wrong = Object.entries(labels).filter(([field]) => !isValue(values[field as keyof typeof values] ?? 0))
  if (!values.conversionFactor) refuseForm({ conversion_factor: [requiredField] })
  if (wrong.length) refuseForm(Object.fromEntries(wrong.map(([, label]) => [label, [invalidValue]])))
  return values
}

/** SKUs: the products that are made on the lines. */
export const skus: Service = ({ at, records }) => {
  const { skus, skuFamilies, items, templateProperties, templates } = records
  const api = at('vorkanta-sku')
  const view = (sku: SkuRecord, { caller }: Pick<Call, 'caller'>) => skuViews(records, caller.user)(sku)

  function read({ body, caller: { group } }: Call, sku?: SkuRecord): Partial<SkuRecord> {
    const code = filled(body, 'code')
    // Leaves out the SKU being changed, which may keep its own code. Case is ignored, so `AB1` and
    // `ab1` can't both exist in a group.
    if (skus.first(other => other !== sku && other.groupId === group.id && other.code.toLowerCase() === code.toLowerCase()))
      refuseForm({ code: [taken] })
    const family = body.record('family').text('description').trim()
    const imageIds = body.texts('images').map(Number)
    // Counts only if it is among the images sent. With images 4 and 7, a main image of 9 is
    // replaced by 4, and without images the result is null.
    const mainImageId = body.number('mainImageId')
    return {
      code,
      imageIds,
      ...readValues(body),
      description: body.text('description').trim() || null,
      familyId: family ? tagOf(skuFamilies, group.id, family).id : null,
      mainImageId: imageIds.find(id => id === mainImageId) ?? imageIds[0] ?? null,
    }
  }

  // Common frame of the small changes: it requires an admin, finds the SKU among those the caller
  // may use, applies the change and answers with the new view. `apply` can therefore rely on these
  // checks.
  const change = (path: string, apply: (sku: SkuRecord, call: Call) => void) =>
    api.put(`sku/:id/${path}`, call => {
      requireRight(isAdmin(call.caller))
      const sku = ownRecord(call.caller, skus, call.params.id)
      apply(sku, call)
      return view(sku, call)
    })

  change('activation', sku => (sku.active = true))
  change('deactivation', sku => (sku.active = false))

  change('lines', (sku, { caller, body }) => {
    const lines = body
      .records('lineAssociations')
      .map(sent => ({ lineId: ownRecord(caller, items, sent.record('line').text('id')).id, ...readValues(sent) }))
    sku.lines = [...new Map(lines.map(line => [line.lineId, line])).values()]
  })

  change('bom', (sku, { body }) => {
    const materials = body.records('items').map(sent => {
      const product = sent.record('product')
      const quantity = sent.number('quantity')
      // A quantity of 0 is accepted, a missing or negative one isn't.
      if (quantity === null || quantity < 0) return refuseForm({ quantity: [invalidValue] })
      return {
        product: { id: product.number('id') ?? 0, code: filled(product, 'code'), name: product.text('name'), uom: product.text('uom') },
        quantity,
      }
    })
    // Materials are told apart by code alone, so the same code with two different ids is refused
    // as well.
    if (new Set(materials.map(({ product }) => product.code)).size < materials.length) refuseForm({ generalMsg: [twice] })
    sku.materials = materials
  })
  api.get('sku/:id/bom', ({ caller, params }) => billOf(ownRecord(caller, skus, params.id)))

  api.get('skuFamilies', ({ caller, query }) =>
    pageOf(
      skuFamilies.where(family => family.groupId === caller.group.id),
      query,
      {
        search: family => [family.description],
        sort: family => family.description,
      },
      ({ id, description }) => ({ id, description }),
    ),
  )

  const limits = at('vorkanta-production-templating')
  /** The properties measured on the lines of a SKU, according to the templates for these lines. */
  function measured({ lines }: SkuRecord) {
    const { above } = itemTree(items)
    // Includes the items above each line, since a template attached to one of them applies to the
    // line too. Lines that no longer exist are skipped.
    const places = new Set(
      lines
        .flatMap(({ lineId }) => items.find(lineId) ?? [])
        .flatMap(line => [line, ...above(line)])
        .map(({ id }) => id),
    )
    // A template names properties on its own level and in its stages, where there are two separate
    // lists. The set merges them, so a property used several times appears once.
    const used = new Set(
      templates
        .where(({ itemId }) => places.has(itemId))
        .flatMap(({ propertyIds, stages }) => [
          ...propertyIds,
          ...stages.flatMap(stage => [...stage.propertyIds, ...stage.ipcPropertyIds]),
        ]),
    )
    // Limits are offered only for array properties for which the process capability calculation is
    // enabled.
    return templateProperties.where(
      ({ id, array, processCapabilityCalculationEnabled }) => used.has(id) && Boolean(array && processCapabilityCalculationEnabled),
    )
  }
  // The nulls are defaults: spreading the stored limits overwrites them, and spreading undefined,
  // for a property without limits, leaves them.
  const limitsOf = (sku: SkuRecord) => ({
    properties: measured(sku).map(({ id, name }) => ({
      property: { id, name },
      limitInferior: null,
      limitSuperior: null,
      ...sku.limits[id],
    })),
  })
  const path = 'templateProperties/skuAssociations/:skuId/propertyLimits'

  limits.get(path, ({ caller, params }) => limitsOf(ownRecord(caller, skus, params.skuId)))
  limits.put(path, ({ caller, params, body }) => {
    requireRight(mayActAs(caller, userTypes.PRD_SUPERVISOR, userTypes.PRD_MANAGER))
    const sku = ownRecord(caller, skus, params.skuId)
    // The whole set is replaced, so a property that isn't sent loses its limits.
    sku.limits = Object.fromEntries(
      body.records('properties').map(sent => {
        // A missing limit becomes -1 and meets the same checks as a sent number. A lower limit of
        // 5 without an upper one is refused at the latest by the comparison, as 5 is above -1.
        const [limitInferior, limitSuperior] = [sent.number('limitInferior') ?? -1, sent.number('limitSuperior') ?? -1]
        if (!isValue(limitInferior) || !isValue(limitSuperior)) refuseForm({ limits: [invalidValue] })
        if (limitInferior > limitSuperior) refuseForm({ limits: [invalidLimits] })
        return [ownRecord(caller, templateProperties, sent.record('property').text('id')).id, { limitInferior, limitSuperior }]
      }),
    )
    return limitsOf(sku)
  })

  resource(api, 'sku', skus, {
    view,
    read,
    shared: ofOwnGroup,
    // The family is searched by its description, which has to be looked up because the SKU holds
    // only the id.
    search: sku => [sku.code, sku.description, skuFamilies.find(sku.familyId)?.description],
    sort: sku => sku.code,
    parts: { code: sku => [sku.code] },
    filters: { active: sku => sku.active, familyId: sku => sku.familyId, lineId: sku => sku.lines.map(({ lineId }) => lineId) },
  })
}
