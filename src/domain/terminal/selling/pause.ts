export type Pause = ReturnType<typeof makePause>

/** Time for more of the same, anew with each press. */
export function makePause() {
  let end = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined
  const over = new Promise<void>((resolve) => (end = resolve))
  return {
    over,
    end,
    begin() {
      clearTimeout(timer)
      timer = setTimeout(end, 1000)
    },
  }
}
