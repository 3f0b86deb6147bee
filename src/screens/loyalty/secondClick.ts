/** Where a row goes or changes with a click, the second one of a double click meets the next row. */
export function dropSecondClick(event: MouseEvent): void {
  if (event.detail !== 2) return
  event.stopPropagation()
  event.preventDefault()
}
