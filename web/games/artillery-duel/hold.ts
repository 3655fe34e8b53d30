const FIRST_MS = 300
/** From one repetition to the next: each comes a little sooner. */
const NEXT_MS = 220
const SHARE = 0.82
const LEAST_MS = 45

/** Acts at once, and again and again while it is held. */
export function holdable(button: HTMLElement, act: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const stop = () => clearTimeout(timer)
  const repeat = (last: number) => {
    act()
    const next = Math.max(LEAST_MS, last * SHARE)
    timer = setTimeout(repeat, next, next)
  }
  button.addEventListener('pointerdown', event => {
    if (event.button) return
    stop()
    act()
    timer = setTimeout(repeat, FIRST_MS, NEXT_MS)
  })
  for (const end of ['pointerup', 'pointerleave', 'pointercancel'] as const)
    button.addEventListener(end, stop)
  // By key, or by a screen reader.
  button.addEventListener('click', ({ detail }) => {
    if (!detail) act()
  })
  // A long touch is no question for a menu.
  button.addEventListener('contextmenu', event => event.preventDefault())
}
