import type { ItemId } from '@/core/ids'
import type { ProductionDefaults, Sku } from '@/items/records'
import type { InstanceProperty, NewProductionInstance } from '../records'
import type { PropertyLimits } from '../templates/records'
import { reported } from '@/core/server/server'
import { getSkuAssociaitonsValues } from '../PrdTemplatesService'

type Settled = Pick<NewProductionInstance, 'theoreticalSpeed' | 'conversionFactor' | 'stages'>
/** A production, or an order, which has no stages of its own. */
type Asked = Pick<NewProductionInstance, 'properties'> & Partial<Pick<NewProductionInstance, 'stages'>>

const emptyValues = (count: number) => Array.from({ length: Math.max(0, count) }, () => ({ value: null }))
const valueCountOf = ({ array, arrayDimension }: InstanceProperty) => (array ? (arrayDimension ?? 1) : 1)
const emptied = (property: InstanceProperty): InstanceProperty => ({ ...property, values: emptyValues(valueCountOf(property)) })

/** Adds empty entries until the property has as many values as it needs. */
export const withEmptyValues = (property: InstanceProperty): InstanceProperty => ({
  ...property,
  values: [...property.values, ...emptyValues(valueCountOf(property) - property.values.length)],
})

/** Replaces the values of all properties with empty ones. */
export const withoutValues = <Proposal extends Asked>(proposal: Proposal): Proposal => ({
  ...proposal,
  properties: proposal.properties.map(emptied),
  ...(proposal.stages && { stages: proposal.stages.map(stage => ({ ...stage, properties: stage.properties.map(emptied) })) }),
})

/** Keeps the present values where the source has none. */
export function applyDefaults(production: Settled, { theoreticalSpeed, conversionFactor, targetSpeed }: Partial<ProductionDefaults>) {
  production.theoreticalSpeed = theoreticalSpeed ?? production.theoreticalSpeed
  production.conversionFactor = conversionFactor ?? production.conversionFactor
  for (const stage of production.stages) if (stage.type === 'PIECES_PRODUCTION') stage.targetSpeed = targetSpeed ?? stage.targetSpeed
}

/** The SKU's values for this line take precedence over its general ones, and these over the template's. */
export function applySkuDefaults(production: Settled, sku: Sku, lineId: ItemId) {
  for (const source of [sku, ...sku.lineAssociations.filter(({ line }) => line.id === lineId)]) applyDefaults(production, source)
}

const allPropertiesOf = ({ properties, stages = [] }: Asked) => [...properties, ...stages.flatMap(stage => stage.properties)]

export const templateIdsOf = (production: Asked) => allPropertiesOf(production).map(({ templateId }) => templateId)

/** The original limits of the properties that a SKU's limits have replaced. */
export type ReplacedLimits = Map<InstanceProperty, Pick<InstanceProperty, 'limitInferior' | 'limitSuperior'>>

/** Restores the original limits first, so that limits of a previously selected SKU don't stay. */
export function applyLimits(production: Asked, limits: readonly PropertyLimits[], replaced: ReplacedLimits = new Map()) {
  for (const [property, own] of replaced) Object.assign(property, own)
  replaced.clear()
  for (const property of allPropertiesOf(production)) {
    const found = limits.findLast(({ propertyId }) => propertyId === property.templateId)
    if (!found) continue
    replaced.set(property, { limitInferior: property.limitInferior, limitSuperior: property.limitSuperior })
    Object.assign(property, { limitInferior: found.limitInferior, limitSuperior: found.limitSuperior })
  }
}

/** Restores the original limits at once, then applies those of the selected SKU when they are loaded. */
export async function applySkuLimits(sku: Sku, production: Asked & Pick<NewProductionInstance, 'sku'>, replaced: ReplacedLimits) {
  applyLimits(production, [], replaced)
  await getSkuAssociaitonsValues(sku.id, templateIdsOf(production))
    .then(({ properties }) => {
      if (production.sku?.id === sku.id) applyLimits(production, properties, replaced)
    })
    .catch(reported)
}

export const plannedPieces = ({ stages }: Pick<NewProductionInstance, 'stages'>) =>
  stages.reduce((total, { expectedPiecesNumber }) => total + (expectedPiecesNumber ?? 0), 0)

const enteredPropertyValues = ({ templateId, values, limitInferior, limitSuperior }: InstanceProperty) => ({
  templateId,
  values,
  limitInferior,
  limitSuperior,
})
/** Everything the user enters before a start, without fields that the server may set: identifies a production after a lost response. */
export const enteredValues = ({ notes, properties, stages }: Asked & Pick<NewProductionInstance, 'notes'>) => ({
  notes,
  properties: properties.map(enteredPropertyValues),
  ...(stages && {
    stages: stages.map(({ items, notes, expectedDuration, expectedPiecesNumber, properties }) => ({
      items,
      notes,
      expectedDuration,
      expectedPiecesNumber,
      properties: properties.map(enteredPropertyValues),
    })),
  }),
})
