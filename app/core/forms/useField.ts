import { computed, useAttrs } from 'vue'
import { t, tIfKnown } from '../texts/translationsService'
import { useFieldValidity } from './validity'

interface FieldState {
  /** Text key, or literal text, such as a name with its limits. */
  label?: string
  /** The form can't be submitted while the field is empty. */
  required?: boolean
  isEmpty: boolean
  /** The value is invalid; the field itself shows the error. */
  isWrong?: boolean
  /** A typed text is neither the value nor understood. */
  isUnread?: boolean
}

export const isNothing = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

/** Adds the asterisk and the error message of required fields to a Quasar field, by `v-bind="marks"`. */
export function useField(state: () => FieldState) {
  const attrs = useAttrs()
  const isMissing = computed(() => Boolean(state().required) && state().isEmpty)
  const isDue = useFieldValidity(
    () => !isMissing.value && !state().isWrong,
    () => Boolean(state().required),
    () => Boolean(state().isUnread),
  )

  const marks = computed(() => {
    const { label, required, isUnread } = state()
    return {
      'label': label && `${tIfKnown(label)}${required ? ' *' : ''}`,
      'aria-required': required || undefined,
      'error': isUnread || (isMissing.value && isDue.value),
      'errorMessage': isUnread ? t('invalid') : isMissing.value ? t('required') : undefined,
      'noErrorIcon': true,
      'hideBottomSpace': true,
      'class': { 'field-plain': attrs.hint === undefined },
    }
  })
  return { isDue, marks }
}
