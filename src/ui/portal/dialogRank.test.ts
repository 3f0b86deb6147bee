/*
 * Opens three layers in turn, closing one between, inside an effect scope whose end takes the
 * remaining ones out of the shared set.
 */
import { effectScope, ref } from 'vue'
import { expect, test } from 'vitest'
import { useLayer } from './dialogRank'

test('whatever opens later lies above, also after another has closed', () => {
  const scope = effectScope()
  scope.run(() => {
    const isOpen = [ref(false), ref(false), ref(false)]
    const ranks = [2, 1, 2]
    const layers = ranks.map((rank, at) =>
      useLayer(
        () => isOpen[at]!.value,
        () => rank,
      ),
    )
    const open = (at: number) => {
      isOpen[at]!.value = true
      return layers[at]!.value
    }
    const first = open(2)
    const second = open(1)
    expect(second).toBeGreaterThan(first)
    isOpen[2]!.value = false
    // The layer at 3 is still open, so this one gets 4, though its own rank is 2.
    expect(open(0)).toBeGreaterThan(second)
  })
  scope.stop()
})
