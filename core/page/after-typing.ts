import { atSessionEnd } from './session-end.ts'

/** Types of `<input>` that take no words. */
const NO_WORDS = ['button', 'checkbox', 'color', 'file', 'radio', 'range', 'reset', 'submit']
/** Milliseconds: a tap that leaves the field first reaches what it was meant for. */
const PAUSE = 500

const isTyping = () => {
  const field = document.activeElement
  return field instanceof HTMLInputElement
    ? !NO_WORDS.includes(field.type)
    : !!field?.matches('textarea, [contenteditable]:not([contenteditable="false"])')
}

/**
 * For what opens unasked and takes the focus: at once, or as soon as nobody is writing any more. The returned function
 * calls it off.
 */
export function afterTyping(open: () => void): () => void {
  if (!isTyping()) {
    open()
    return () => {}
  }
  let timer: ReturnType<typeof setTimeout>
  const look = () => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (isTyping()) return
      callOff()
      open()
    }, PAUSE)
  }
  // A field that goes with its screen isn't left in every browser: what has the focus next tells, or the next tap.
  const signs = ['focusout', 'focusin', 'click']
  for (const sign of signs) window.addEventListener(sign, look)
  const stop = atSessionEnd(() => callOff())
  function callOff() {
    stop()
    clearTimeout(timer)
    for (const sign of signs) window.removeEventListener(sign, look)
  }
  return callOff
}
