import type { DetailRow } from './DetailRows.vue'

/** Rows to be read in two columns beside each other. */
export function inHalves(rows: readonly DetailRow[]): DetailRow[][] {
  const shown = rows.filter(({ show }) => show !== false)
  const middle = Math.ceil(shown.length / 2)
  return [shown.slice(0, middle), shown.slice(middle)]
}
