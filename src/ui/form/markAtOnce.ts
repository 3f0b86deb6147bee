import { nextTick, provide } from 'vue'
import { formGroupKey } from './useField'

/**
 * The fields below show at once what is wrong with them and hold no save back: that is asked of
 * the record, since a tab that was never opened has no fields.
 */
export function markAtOnce(): void {
  // A field joins while it is being made, and can't be asked yet.
  provide(formGroupKey, { add: (field) => void nextTick(field.check), remove: () => {} })
}
