import { onScopeDispose, ref, watch, type ComputedRef, type InjectionKey, type Ref } from 'vue'

/** Stacking rank of the dialog around a control. */
export const dialogRankKey: InjectionKey<ComputedRef<number>> = Symbol('dialog rank')

const open = new Set<Readonly<Ref<number>>>()

/** What opens later lies above, wherever on the page it was declared; `rank` is its least layer. */
export function useLayer(isOpen: () => boolean, rank: () => number): Readonly<Ref<number>> {
  const layer = ref(rank())
  const leave = () => open.delete(layer)
  watch(
    isOpen,
    (now) => {
      leave()
      if (!now) return
      layer.value = Math.max(rank(), ...[...open].map((other) => other.value + 1))
      open.add(layer)
    },
    { immediate: true, flush: 'sync' },
  )
  onScopeDispose(leave)
  return layer
}
