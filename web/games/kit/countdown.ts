export interface CountdownOptions {
  /** The layer that shows the words; it carries the class `hidden` otherwise. */
  layer: HTMLElement
  words?: string[]
  stepMs?: number
  /** From the last word to the start. */
  tailMs?: number
  /** At each word: sound and haptics. */
  tick?: (word: string, last: boolean) => void
}
export interface Countdown {
  /** A new start takes the place of a running one. */
  start(done: () => void): void
  cancel(): void
  readonly running: boolean
}

export function countdown(options: CountdownOptions): Countdown {
  const { layer, words = ['3', '2', '1', 'GO!'], stepMs = 700, tailMs = 400, tick } = options
  let timer: ReturnType<typeof setTimeout> | undefined
  const end = () => {
    clearTimeout(timer)
    timer = undefined
    layer.classList.add('hidden')
  }
  const show = (at: number, done: () => void) => {
    const word = words[at]!
    const last = at === words.length - 1
    // A new element starts the pop of the word anew.
    const sign = document.createElement('span')
    sign.className = 'countdown-word'
    sign.textContent = word
    layer.replaceChildren(sign)
    tick?.(word, last)
    timer = setTimeout(
      () => {
        if (!last) return show(at + 1, done)
        end()
        done()
      },
      last ? tailMs : stepMs,
    )
  }
  return {
    start(done) {
      end()
      layer.classList.remove('hidden')
      show(0, done)
    },
    cancel: end,
    get running() {
      return timer !== undefined
    },
  }
}
