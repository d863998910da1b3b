import type { ItemId } from '@/core/ids'
import type { ProductionDefaults, Sku } from '@/items/records'
import type { InstanceProperty, NewProductionInstance } from '../records'
import type { PropertyLimits } from '../templates/records'

type Settled = Pick<NewProductionInstance, 'theoreticalSpeed' | 'conversionFactor' | 'stages'>
type Asked = Pick<NewProductionInstance, 'properties' | 'stages'>

const emptied = (property: InstanceProperty): InstanceProperty =>
  ({ ...property, values: Array.from({ length: property.array ? property.arrayDimension ?? 1 : 1 }, () => ({ value: null })) })

/** With room for the values of each property, and none of them filled. */
export const withoutValues = <Proposal extends Asked>(proposal: Proposal): Proposal => ({
  ...proposal,
  properties: proposal.properties.map(emptied),
  stages: proposal.stages.map(stage => ({ ...stage, properties: stage.properties.map(emptied) })),
})

/** What the source leaves open stays as it is. */
export function takeDefaults(production: Settled, { theoreticalSpeed, conversionFactor, targetSpeed }: Partial<ProductionDefaults>) {
  production.theoreticalSpeed = theoreticalSpeed ?? production.theoreticalSpeed
  production.conversionFactor = conversionFactor ?? production.conversionFactor
  for (const stage of production.stages) if (stage.type === 'PIECES_PRODUCTION') stage.targetSpeed = targetSpeed ?? stage.targetSpeed
}

/** Its values on the line win over its own, and these over the template's. */
export function takeSkuDefaults(production: Settled, sku: Sku, lineId: ItemId) {
  for (const source of [sku, ...sku.lineAssociations.filter(({ line }) => line.id === lineId)]) takeDefaults(production, source)
}

const allPropertiesOf = ({ properties, stages }: Asked) => [...properties, ...stages.flatMap(stage => stage.properties)]

export const templateIdsOf = (production: Asked) => allPropertiesOf(production).map(({ templateId }) => templateId)

/** A property for which none are given keeps what it has. */
export function takeLimits(production: Asked, limits: readonly PropertyLimits[]) {
  for (const property of allPropertiesOf(production)) {
    const { limitInferior, limitSuperior } = limits.findLast(({ propertyId }) => propertyId === property.templateId) ?? property
    Object.assign(property, { limitInferior, limitSuperior })
  }
}

export const plannedPieces = ({ stages }: Pick<NewProductionInstance, 'stages'>) =>
  stages.reduce((total, { expectedPiecesNumber }) => total + (expectedPiecesNumber ?? 0), 0)
