/**
 * Prints a copy of one drawn element, with the given styles alone, from a frame that nobody sees.
 * Ends when the browser's print dialogue has been answered.
 */
export async function printElement(element: HTMLElement, styles: string): Promise<void> {
  const frame = document.createElement('iframe')
  frame.setAttribute('aria-hidden', 'true')
  frame.style.cssText = 'position: fixed; left: -10000px; width: 400px; height: 400px; border: 0'
  document.body.append(frame)
  try {
    const { contentDocument: page, contentWindow: view } = frame
    const sheet = page!.createElement('style')
    sheet.textContent = styles
    page!.head.append(sheet)
    page!.body.append(page!.importNode(element, true))
    // A picture that can't be had costs its place on the paper, not the paper.
    await Promise.allSettled([...page!.images].map((picture) => picture.decode()))
    view!.print()
  } finally {
    frame.remove()
  }
}
