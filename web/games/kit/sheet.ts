import { byId } from './dom.ts'

export interface Sheet {
  open(): void
  close(): void
}

/**
 * A box over the page (`role="dialog"`, `tabindex="-1"`, class `hidden`), a child of `main`. While it is open, nothing
 * below it can be reached. Escape and a tap beside its card ask for its end: `dismiss` closes it unless given. Where
 * something would be lost by a tap, `tapBeside` is false.
 */
export function sheet(id: string, dismiss?: () => void, { tapBeside = true } = {}): Sheet {
  const box = byId(id)
  let opener: HTMLElement | null = null
  let below: HTMLElement[] = []
  const own: Sheet = {
    open() {
      if (!box.classList.contains('hidden')) return
      opener = document.activeElement as HTMLElement | null
      below = [...box.parentElement!.children].filter(
        (part): part is HTMLElement => part instanceof HTMLElement && part !== box && !part.inert,
      )
      for (const part of below) part.inert = true
      box.classList.remove('hidden')
      box.scrollTop = 0
      // The box itself, so that a key still held down presses no button of it.
      box.focus({ preventScroll: true })
    },
    close() {
      if (box.classList.contains('hidden')) return
      box.classList.add('hidden')
      for (const part of below) part.inert = false
      opener?.focus({ preventScroll: true })
    },
  }
  const leave = dismiss ?? own.close
  box.addEventListener('keydown', event => event.key === 'Escape' && leave())
  if (tapBeside) box.addEventListener('click', event => event.target === box && leave())
  return own
}
