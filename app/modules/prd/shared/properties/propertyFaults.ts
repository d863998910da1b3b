import type { Id } from '@/core/ids'
import type { TemplateProperty } from '../../templates/records'
import { isNewProperty } from './propertiesCache'

/** A stored property is changed in the template that owns it, and nowhere else. */
export const isEditableIn = (property: TemplateProperty, templateId?: Id<string>) =>
  isNewProperty(property) || (templateId !== undefined && property.ownerTemplate?.id === templateId)

/** Where one of them has to be chosen, there must be one: the stage could never end. */
export const areValuesComplete = ({ valueType, enumValues, required }: TemplateProperty) =>
  valueType !== 'ENUM' || (enumValues.every(({ value }) => value.trim()) && (enumValues.length > 0 || !required))

const isDimension = (count?: number | null) => Number.isInteger(count) && count! >= 2

/** Whether nothing is missing that its fields ask for. */
export const isPropertyComplete = (property: TemplateProperty, templateId?: Id<string>) =>
  Boolean(property.name)
  && (!isEditableIn(property, templateId)
    || (property.valueType !== null && areValuesComplete(property) && (!property.array || isDimension(property.arrayDimension))))
