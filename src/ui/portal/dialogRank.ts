import type { ComputedRef, InjectionKey } from 'vue'

/** Stacking rank of the dialog around a control. */
export const dialogRankKey: InjectionKey<ComputedRef<number>> = Symbol('dialog rank')
