import { computed, inject, onScopeDispose, ref, type ComputedRef, type InjectionKey } from 'vue'
import { brokenRule, type Rules } from './rules'

export interface FormField {
  isValid: ComputedRef<boolean>
  isChanged: Readonly<{ value: boolean }>
  /** Lets the field show what is wrong with it. */
  check: () => boolean
  uncheck: () => void
  /** What the user calls it, and what it holds. */
  name: () => string | undefined
  value: () => unknown
  /** A value as the field shows it. */
  textOf?: (value: unknown) => string
}

interface FieldGroup {
  add: (field: FormField) => void
  remove: (field: FormField) => void
}

/** The form that the fields below belong to. */
export const formGroupKey: InjectionKey<FieldGroup | undefined> = Symbol('form group')
/** All fields of a record, also of several forms and of tabs that have been looked at. */
export const recordFieldsKey: InjectionKey<FieldGroup | undefined> = Symbol('fields of a record')
/** Whether a record's fields may say what is missing: a new one is left in peace until it is begun. */
export const isBegunKey: InjectionKey<() => boolean> = Symbol('record is begun')

/**
 * Rules and error look of one field. Whether it is valid is known from the start; that it isn't
 * shows once the user has changed the field or a form has checked it.
 */
export function useField(
  value: () => unknown,
  rules: () => Rules | undefined,
  name: () => string | undefined = () => undefined,
  textOf?: (value: unknown) => string,
) {
  const isChanged = ref(false)
  const isChecked = ref(false)
  const failure = computed(() => brokenRule(value(), rules() ?? '', name()))
  const isValid = computed(() => failure.value === undefined)

  const field: FormField = {
    name,
    value,
    textOf,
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
  for (const group of [inject(formGroupKey, undefined), inject(recordFieldsKey, undefined)]) {
    group?.add(field)
    onScopeDispose(() => group?.remove(field))
  }

  return {
    isValid,
    isChanged,
    /** What is wrong, once it may be said. */
    error: computed(() => (isChecked.value ? failure.value : undefined)),
    markChanged() {
      isChanged.value = isChecked.value = true
    },
  }
}
