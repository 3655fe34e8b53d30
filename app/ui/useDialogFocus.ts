import { onScopeDispose, type Ref, watch } from 'vue'
import { makeInert } from './inert.ts'

const STOPS =
  'a[href], button:not(:disabled), input:not(:disabled), select:not(:disabled), textarea:not(:disabled), [tabindex="0"]'

/**
 * Takes the focus into a dialog as soon as `dialog` is there, and gives it back afterwards. The dialog needs a
 * `tabindex`, and `onKey` as its listener for pressed keys: Tab stays inside, Escape closes. It lies outside the
 * screens: those can't be reached meanwhile, also by screen readers that pay no heed to `aria-modal`.
 * What may open under another dialog says by `isOnTop` whether the focus is its own.
 */
export function useDialogFocus(
  dialog: Readonly<Ref<HTMLElement | null | undefined>>,
  close: () => void,
  isOnTop = () => true,
) {
  let opener: Element | null = null
  let freeScreens = () => {}
  onScopeDispose(() => freeScreens())
  watch(
    dialog,
    (now, before) => {
      const { activeElement } = document
      freeScreens()
      if (now) {
        opener = activeElement
        if (!now.contains(opener) && isOnTop()) now.focus({ preventScroll: true })
        const screens = document.querySelector('.screens')
        if (screens) freeScreens = makeInert(screens)
      } else if (activeElement === document.body || before?.contains(activeElement))
        (opener as HTMLElement | null)?.focus({ preventScroll: true })
    },
    { flush: 'post' },
  )

  function onKey(event: KeyboardEvent) {
    if (event.isComposing) return
    if (event.key === 'Escape') close()
    if (event.key !== 'Tab' || !dialog.value) return
    const stops = [...dialog.value.querySelectorAll<HTMLElement>(STOPS)].filter(
      stop => stop.getClientRects().length,
    )
    const [from, to] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
    if (document.activeElement !== from && document.activeElement !== dialog.value) return
    event.preventDefault()
    to?.focus()
  }
  return { onKey }
}
