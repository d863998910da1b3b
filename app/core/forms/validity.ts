import { computed, type ComputedRef, inject, type InjectionKey, onScopeDispose, provide, shallowReactive } from 'vue'

const formKey: InjectionKey<Set<ComputedRef<boolean>>> = Symbol('form')

/** For a form: whether all the fields in it are right. */
export function useFormValidity() {
  const fields = shallowReactive(new Set<ComputedRef<boolean>>())
  provide(formKey, fields)
  return computed(() => [...fields].every(field => field.value))
}

/** For a field that knows by itself whether what it holds is right: the form around it can't be sent before. */
export function useFieldValidity(isValid: () => boolean) {
  const fields = inject(formKey, undefined)
  const field = computed(isValid)
  fields?.add(field)
  onScopeDispose(() => fields?.delete(field))
}
