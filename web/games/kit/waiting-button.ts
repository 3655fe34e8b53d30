/** A start button that waits for the other player under another text and then takes its own text back. */
export function waitingButton(button: HTMLButtonElement, waitingText: string) {
  let ownText: string | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  const waiting = {
    get on() {
      return ownText !== null
    },
    /** After `ms` the button comes back if `stillAlone` says so. */
    begin(ms: number, stillAlone: () => boolean) {
      clearTimeout(timer)
      ownText ??= button.textContent
      button.disabled = true
      button.textContent = waitingText
      timer = setTimeout(() => stillAlone() && waiting.end(), ms)
    },
    end() {
      clearTimeout(timer)
      if (ownText === null) return
      button.textContent = ownText
      button.disabled = false
      ownText = null
    },
  }
  return waiting
}
