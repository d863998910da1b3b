import {
  computed,
  type ComputedRef,
  getCurrentInstance,
  inject,
  type InjectionKey,
  nextTick,
  onScopeDispose,
  provide,
  shallowReactive,
  shallowRef,
  type ShallowRef,
} from 'vue'

interface Field {
  hasValidValue: ComputedRef<boolean>
  /** Its value is valid, and no typed text is left that means nothing. */
  isValid: ComputedRef<boolean>
  isRequired: () => boolean
  /** Whether to show its error: only after the field was left or the form was submitted. */
  isDue: ShallowRef<boolean>
  element: () => Node | undefined
}

export interface Form {
  /** All fields are valid. */
  isValid: ComputedRef<boolean>
  /** At least one field is required. */
  hasRequired: ComputedRef<boolean>
  /** The form was submitted, and waits for a lookup of one of its fields. */
  isWaiting: ShallowRef<boolean>
}

interface FormParts extends Form {
  fields: Pick<Set<Field>, 'add' | 'delete'>
  lookups: Set<Promise<unknown>>
  /** Called when the form is submitted, to start what has to be looked up first; each tells whether a text is being typed. */
  starters: Map<() => void, () => boolean>
}
const formKey: InjectionKey<FormParts> = Symbol('form')

const isBefore = (one: Node, other: Node) => Boolean(one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING)

/** Validation state for a form component. Fields inside it register themselves by provide/inject. */
export function useForm() {
  const fields = shallowReactive(new Set<Field>())
  const lookups = new Set<Promise<unknown>>()
  const starters = new Map<() => void, () => boolean>()
  const isValid = computed(() => [...fields].every(field => field.isValid.value))
  const hasValidValues = computed(() => [...fields].every(field => field.hasValidValue.value))
  const hasRequired = computed(() => [...fields].some(field => field.isRequired()))
  const isWaiting = shallowRef(false)
  provide(formKey, { isValid, hasRequired, isWaiting, fields, lookups, starters })

  let current: Field | undefined

  /** Shows the errors of all fields, and focuses the first invalid one. */
  async function report(): Promise<void> {
    for (const field of fields) field.isDue.value = true
    const [first] = [...fields]
      .flatMap(field => (field.isValid.value ? [] : (field.element() ?? [])))
      .sort((one, other) => (isBefore(one, other) ? -1 : 1))
    if (!(first instanceof Element)) return
    // Expands the collapsed part that contains the field: `details`, or `FormFold` by the event.
    first.closest('details')?.setAttribute('open', '')
    first.dispatchEvent(new Event('invalid', { bubbles: true }))
    await nextTick()
    // A part that is expanded for the first time creates its fields only now: show their errors too.
    if ([...fields].some(field => !field.isDue.value)) return report()
    // Fields without a text input are operated by a button.
    const controls = ['input:not([type=file]), textarea', 'button'].flatMap(kind => first.querySelector<HTMLElement>(kind) ?? [])
    controls[0]?.focus()
  }

  return {
    isValid,
    hasValidValues,
    hasRequired,

    /** Called on every focus change: the field that was focused before may now show its error. */
    enter(element: Node) {
      const field = [...fields].findLast(each => each.element()?.contains(element))
      if (!field || field === current) return
      if (current) current.isDue.value = true
      current = field
    },

    /** Whether the value of a field isn't known yet, since a text is still being typed or looked up. */
    isPending: () => lookups.size > 0 || [...starters.values()].some(isTyping => isTyping()),

    /** Waits for lookups of fields. The timeout is for a field that was left by clicking "Save", whose lookup is only just starting. */
    async settled() {
      for (const start of starters.keys()) start()
      await new Promise(resolve => setTimeout(resolve))
      // What was found may make others look something up.
      while (lookups.size) {
        isWaiting.value = true
        await Promise.allSettled(lookups)
      }
      isWaiting.value = false
    },

    report,
  }
}

/** Whether all fields in a part of a form are valid. They are registered with the whole form too. */
export function useFormPart() {
  const form = inject(formKey)!
  const own = shallowReactive(new Set<Field>())
  const both = [own, form.fields]
  provide(formKey, {
    ...form,
    fields: {
      add: field => (both.forEach(fields => fields.add(field)), own),
      delete: field => both.map(fields => fields.delete(field)).includes(true),
    },
  })
  return computed(() => [...own].every(field => field.isValid.value))
}

/** The surrounding form, for components that aren't fields, such as its submit button. */
export const useFormAround = (): Form | undefined => inject(formKey, undefined)

/**
 * Registers a field with the surrounding form, which can't be submitted while the field is invalid.
 * Returns whether the field should show its error: after it was left, or the form was submitted.
 */
export function useFieldValidity(isValid: () => boolean, isRequired = () => false, isUnread = () => false) {
  const fields = inject(formKey, undefined)?.fields
  const instance = getCurrentInstance()
  const hasValidValue = computed(isValid)
  const field: Field = {
    hasValidValue,
    isValid: computed(() => hasValidValue.value && !isUnread()),
    isRequired,
    isDue: shallowRef(false),
    element: () => instance?.proxy?.$el as Node | undefined,
  }
  fields?.add(field)
  onScopeDispose(() => fields?.delete(field))
  return field.isDue
}

/**
 * For fields that look something up when they are left: returns a function to register the promise, which the form awaits before
 * submitting. `onSubmit` is called first, and may still start a lookup for a text that is being typed.
 */
export function useLookups(onSubmit?: () => void, isTyping = () => false) {
  const form = inject(formKey, undefined)
  if (form && onSubmit) {
    form.starters.set(onSubmit, isTyping)
    onScopeDispose(() => form.starters.delete(onSubmit))
  }
  return (lookup: Promise<unknown>) => {
    form?.lookups.add(lookup)
    void lookup.finally(() => form?.lookups.delete(lookup))
  }
}
