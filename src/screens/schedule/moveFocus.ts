const arrows: Partial<Record<string, { x: number; y: number }>> = {
  ArrowLeft: { x: -1, y: 0 },
  ArrowRight: { x: 1, y: 0 },
  ArrowUp: { x: 0, y: -1 },
  ArrowDown: { x: 0, y: 1 },
}

const buttonsIn = (row: Element | undefined) => [
  ...(row?.querySelectorAll<HTMLElement>('[data-date]') ?? []),
]

/** The plan is one stop of the Tab key; arrows lead through its shifts and free days. */
export function moveFocus(event: KeyboardEvent): void {
  const by = arrows[event.key]
  const grid = event.currentTarget as HTMLElement
  if (!by) return
  const from = event.target as HTMLElement
  const own = from.closest('.employee')
  const rows = [...grid.querySelectorAll('.employee')].filter(
    (row) => row === own || buttonsIn(row).length,
  )
  const next = own ? besides(from, own, rows, by) : buttonsIn(rows[0])[0]
  if (!next) return
  event.preventDefault()
  next.focus()
}

function besides(from: HTMLElement, own: Element, rows: Element[], by: { x: number; y: number }) {
  if (by.x) {
    const buttons = buttonsIn(own)
    return buttons[buttons.indexOf(from) + by.x]
  }
  // The same day, or the nearest one before it.
  const buttons = buttonsIn(rows[rows.indexOf(own) + by.y])
  return buttons.findLast(({ dataset }) => dataset.date! <= from.dataset.date!) ?? buttons[0]
}
