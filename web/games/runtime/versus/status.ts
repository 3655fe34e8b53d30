import { element } from '#web/frame/dom.ts'

/** One line that says what just happened. A new message takes the place of the old one. */
export function statusLine() {
  const root = element('div', 'mp-status')
  root.role = 'status'
  root.hidden = true
  let timer: ReturnType<typeof setTimeout> | undefined
  return {
    root,
    show(message: string, ms: number) {
      clearTimeout(timer)
      root.textContent = message
      root.hidden = false
      timer = setTimeout(() => {
        root.hidden = true
      }, ms)
    },
  }
}
