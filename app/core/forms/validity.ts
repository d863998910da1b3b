import { computed, type ComputedRef, getCurrentInstance, inject, type InjectionKey, nextTick, onScopeDispose, provide, shallowReactive, shallowRef, type ShallowRef } from 'vue'

interface Field {
  isValid: ComputedRef<boolean>
  isRequired: () => boolean
  /** It says what is wrong with it: nobody is told off for a field that he hasn't come to yet. */
  isDue: ShallowRef<boolean>
  element: () => Node | undefined
}

export interface Form {
  /** All the fields in it are right. */
  isValid: ComputedRef<boolean>
  /** Some field in it can't be left empty. */
  hasRequired: ComputedRef<boolean>
  /** It is to be sent, and waits for what a field still looks up. */
  isWaiting: ShallowRef<boolean>
}

const formKey: InjectionKey<Form & { fields: Pick<Set<Field>, 'add' | 'delete'>, lookups: Set<Promise<unknown>> }> = Symbol('form')

const isBefore = (one: Node, other: Node) => Boolean(one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING)

/** For the form itself, which its fields find by themselves. */
export function useForm() {
  const fields = shallowReactive(new Set<Field>())
  const lookups = new Set<Promise<unknown>>()
  const isValid = computed(() => [...fields].every(field => field.isValid.value))
  const hasRequired = computed(() => [...fields].some(field => field.isRequired()))
  const isWaiting = shallowRef(false)
  provide(formKey, { isValid, hasRequired, isWaiting, fields, lookups })

  let current: Field | undefined

  /** Lets every field say what is wrong with it, and leads to the first of them. */
  async function report(): Promise<void> {
    for (const field of fields) field.isDue.value = true
    const [first] = [...fields].flatMap(field => field.isValid.value ? [] : field.element() ?? []).sort((one, other) => isBefore(one, other) ? -1 : 1)
    if (!(first instanceof Element)) return
    // A part that is folded away opens at this.
    first.closest('details')?.setAttribute('open', '')
    first.dispatchEvent(new Event('invalid', { bubbles: true }))
    await nextTick()
    // A part that was never open has its fields only now.
    if ([...fields].some(field => !field.isDue.value)) return report()
    // What can't be typed is chosen by a button.
    const controls = ['input:not([type=file]), textarea', 'button'].flatMap(kind => first.querySelector<HTMLElement>(kind) ?? [])
    controls[0]?.focus()
  }

  return {
    isValid,
    hasRequired,

    /** The focus has come to an element: the field where it was before has been left. */
    enter(element: Node) {
      const field = [...fields].findLast(each => each.element()?.contains(element))
      if (!field || field === current) return
      if (current) current.isDue.value = true
      current = field
    },

    /** Waits for what a field still looks up; one that was left by the click on "Save" begins within this turn. */
    async settled() {
      await new Promise(resolve => setTimeout(resolve))
      if (!lookups.size) return
      isWaiting.value = true
      await Promise.allSettled(lookups)
      isWaiting.value = false
    },

    report,
  }
}

/** For a part of a form that tells of itself whether all the fields in it are right. */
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

/** For what stands in a form and isn't a field, such as its button. */
export const useFormAround = (): Form | undefined => inject(formKey, undefined)

/**
 * For a field that knows by itself whether what it holds is right: the form around it can't be sent before.
 * The answer is true once the field was left or the form was to be sent: it is time to say what is wrong.
 */
export function useFieldValidity(isValid: () => boolean, isRequired = () => false) {
  const fields = inject(formKey, undefined)?.fields
  const instance = getCurrentInstance()
  const field: Field = { isValid: computed(isValid), isRequired, isDue: shallowRef(false), element: () => instance?.proxy?.$el as Node | undefined }
  fields?.add(field)
  onScopeDispose(() => fields?.delete(field))
  return field.isDue
}

/** For a field that looks something up when it is left: the form around it is sent after that. */
export function useLookups() {
  const lookups = inject(formKey, undefined)?.lookups
  return (lookup: Promise<unknown>) => {
    lookups?.add(lookup)
    void lookup.finally(() => lookups?.delete(lookup))
  }
}
