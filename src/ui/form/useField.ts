import { computed, inject, onScopeDispose, ref, type ComputedRef, type InjectionKey } from 'vue'
import { brokenRule, type Rules } from './rules'

export interface FormField {
  isValid: ComputedRef<boolean>
  isChanged: Readonly<{ value: boolean }>
  /** Lets the field show what is wrong with it. */
  check: () => boolean
  uncheck: () => void
}

export interface FieldGroup {
  add: (field: FormField) => void
  remove: (field: FormField) => void
}

/** The form that the fields below belong to. */
export const formGroupKey: InjectionKey<FieldGroup | undefined> = Symbol('form group')

/**
 * Rules and error look of one field. Whether it is valid is known from the start; that it isn't
 * shows once the user has changed the field or a form has checked it.
 */
export function useField(
  value: () => unknown,
  rules: () => Rules | undefined,
  name: () => string | undefined = () => undefined,
) {
  const isChanged = ref(false)
  const isChecked = ref(false)
  const failure = computed(() => brokenRule(value(), rules() ?? '', name()))
  const isValid = computed(() => failure.value === undefined)

  const field: FormField = {
    isValid,
    isChanged,
    check() {
      isChecked.value = true
      return isValid.value
    },
    uncheck() {
      isChanged.value = isChecked.value = false
    },
  }
  const group = inject(formGroupKey, undefined)
  group?.add(field)
  onScopeDispose(() => group?.remove(field))

  return {
    isValid,
    /** What is wrong, once it may be said. */
    error: computed(() => (isChecked.value ? failure.value : undefined)),
    markChanged() {
      isChanged.value = isChecked.value = true
    },
  }
}
