import { provide } from 'vue'
import { formGroupKey } from '@/ui/form/useField'

/**
 * The fields below show at once what is wrong with them and hold no save back: that is asked of
 * the record, since a tab that was never opened has no fields.
 */
export function markAtOnce(): void {
  provide(formGroupKey, { add: (field) => void field.check(), remove: () => {} })
}
