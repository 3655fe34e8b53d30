/** Waits for a window event, but no longer than the given time in milliseconds. */
export function firstOf(event: keyof WindowEventMap, longest: number): Promise<void> {
  return new Promise(resolve => {
    const done = () => {
      clearTimeout(timer)
      window.removeEventListener(event, done)
      resolve()
    }
    const timer = setTimeout(done, longest)
    window.addEventListener(event, done)
  })
}

/** Takes the launch splash that the page itself draws off the screen. */
export function fadeSplash() {
  const splash = document.getElementById('pre-launch')
  if (!splash) return
  splash.style.opacity = '0'
  setTimeout(() => splash.remove(), 350)
}
