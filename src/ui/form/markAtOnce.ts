import { inject, nextTick, provide, watch } from 'vue'
import { formGroupKey, isBegunKey, type FormField } from './useField'

/**
 * The fields below show what is wrong with them as soon as the record is begun, and hold no save
 * back: that is asked of the record, since a tab that was never opened has no fields.
 */
export function markAtOnce(): void {
  const isBegun = inject(isBegunKey, () => true)
  const fields = new Set<FormField>()
  const mark = () => void (isBegun() && fields.forEach((field) => field.check()))
  provide(formGroupKey, {
    add(field) {
      fields.add(field)
      // It joins while it is being made, and can't be asked yet.
      void nextTick(mark)
    },
    remove: (field) => void fields.delete(field),
  })
  watch(isBegun, mark)
}
