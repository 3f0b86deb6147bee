const fields =
  'input:not(:disabled):not([type="hidden"]):not([type="checkbox"]):not([type="radio"]):not([readonly]), textarea:not(:disabled), [role="combobox"]:not([aria-disabled="true"])'

const isInSight = (element: HTMLElement) => element.getClientRects().length > 0

/**
 * Enter in a field of a card: the next one gets the focus, and what stands in it is selected, so
 * that typing replaces it. Behind the last one waits the button that saves, unpressed.
 */
export function goToNextField(event: KeyboardEvent): void {
  const field = event.target as HTMLElement
  // Text areas, buttons and lists have a use for the key themselves; a scanner ends with it.
  if (event.defaultPrevented || !(field instanceof HTMLInputElement)) return
  event.preventDefault()
  const form = event.currentTarget as HTMLElement
  const all = [...form.querySelectorAll<HTMLElement>(fields)].filter(isInSight)
  const isBehind = (one: HTMLElement) =>
    field.compareDocumentPosition(one) & Node.DOCUMENT_POSITION_FOLLOWING
  const next = all.find(isBehind)
  if (next) return focusWhole(next)
  // One of several forms on a page has a button of its own, which goes first.
  const saves = [form, document].flatMap((root) => {
    const buttons = root.querySelectorAll<HTMLElement>('[data-saves]:not(:disabled)')
    return [...buttons].filter(isInSight).slice(-1)
  })
  saves[0]?.focus()
}

/** Puts the focus into a field and selects what stands there, as Tab does. */
export function focusWhole(field: HTMLElement): void {
  field.focus()
  if (field instanceof HTMLInputElement) field.select()
}

const pressed = new WeakSet<HTMLInputElement>()

const forget = ({ currentTarget }: Event) => pressed.delete(currentTarget as HTMLInputElement)

/**
 * The first press into a field selects what stands there, figures also after Tab; a second one puts the
 * cursor. A sum that was typed is typed anew; elsewhere it is a letter that is wrong.
 */
export function selectOnPress(event: MouseEvent): void {
  const field = event.currentTarget as HTMLInputElement
  const isInWords = !field.inputMode && field === document.activeElement
  if (event.button || pressed.has(field) || isInWords) return
  event.preventDefault()
  focusWhole(field)
  pressed.add(field)
  const ends = field.inputMode === 'decimal' ? ['blur', 'input'] : ['blur']
  for (const end of ends) field.addEventListener(end, forget, { once: true })
}
