import type { Id } from '@/core/ids'
import type { TemplateProperty } from '../../templates/records'
import { isNewProperty } from './propertiesCache'

/** A stored property can be changed only in the template that owns it. */
export const isEditableIn = (property: TemplateProperty, templateId?: Id<string>) =>
  isNewProperty(property) || (templateId !== undefined && property.ownerTemplate?.id === templateId)

/** A required property needs at least one choice, or the stage could never end. */
export const areValuesComplete = ({ valueType, enumValues, required }: TemplateProperty) =>
  valueType !== 'ENUM' || (enumValues.every(({ value }) => value.trim()) && (enumValues.length > 0 || !required))

const isDimension = (count?: number | null) => Number.isInteger(count) && count! >= 2

/** Whether all required fields of the property are filled in. */
export const isPropertyComplete = (property: TemplateProperty, templateId?: Id<string>) =>
  Boolean(property.name)
  && (!isEditableIn(property, templateId)
    || (property.valueType !== null && areValuesComplete(property) && (!property.array || isDimension(property.arrayDimension))))
