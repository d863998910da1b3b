import { computed, useAttrs } from 'vue'
import { t, tIfKnown } from '../texts/translationsService'
import { useFieldValidity } from './validity'

interface FieldState {
  /** Text key; what is none stands as it is, such as a name with its limits. */
  label?: string
  /** The form around it can't be sent while it is empty. */
  required?: boolean
  isEmpty: boolean
  /** What it holds can't be sent; the field itself says why. */
  isWrong?: boolean
}

export const isNothing = (value: unknown) => value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

/** Makes a field of the framework say that it is required, and that it is still empty: `v-bind` the marks to it. */
export function useField(state: () => FieldState) {
  const attrs = useAttrs()
  const isMissing = computed(() => Boolean(state().required) && state().isEmpty)
  const isDue = useFieldValidity(() => !isMissing.value && !state().isWrong, () => Boolean(state().required))

  const marks = computed(() => {
    const { label, required } = state()
    return {
      'label': label && `${tIfKnown(label)}${required ? ' *' : ''}`,
      'aria-required': required || undefined,
      'error': isMissing.value && isDue.value,
      'errorMessage': isMissing.value ? t('required') : undefined,
      'noErrorIcon': true,
      'hideBottomSpace': true,
      'class': { 'field-plain': attrs.hint === undefined },
    }
  })
  return { isDue, marks }
}
