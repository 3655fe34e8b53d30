import { element } from '#web/frame/dom.ts'

/** One line that says what just happened, or how things are. A new message takes the place of the old one; none ends it. */
export function statusLine() {
  const root = element('div', 'mp-status')
  root.role = 'status'
  root.hidden = true
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    root,
    show(message: string, ms?: number) {
      clearTimeout(timer)
      root.textContent = message
      root.hidden = !message
      if (ms === undefined) return
      timer = setTimeout(() => {
        root.hidden = true
      }, ms)
    },
  }
}
