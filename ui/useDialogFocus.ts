import { onUnmounted, type Ref, watch } from 'vue'
import { keepTabInside } from '#core/page/keep-tab-inside.ts'
import { onEscape } from '#core/page/open-layers.ts'
import { type Dialog, enter, leave } from './dialog-layers.ts'

/**
 * Takes the focus into a dialog as soon as `dialog` is there, and gives it back afterwards. The dialog needs a
 * `tabindex`, and `onKey` as its listener for pressed keys: Tab stays inside, Escape closes what lies on top. It lies
 * outside the screens, which can't be reached meanwhile.
 */
export function useDialogFocus(dialog: Readonly<Ref<HTMLElement | null | undefined>>) {
  let entered: Dialog | undefined
  function follow(now?: HTMLElement | null) {
    if (entered) leave(entered)
    entered = now ? enter(now) : undefined
    if (now) window.addEventListener('keydown', onLostKey)
    else window.removeEventListener('keydown', onLostKey)
  }
  watch(dialog, follow, { flush: 'post' })
  // The dialog may go with its component.
  onUnmounted(() => follow())

  function onKey(event: KeyboardEvent) {
    if (event.isComposing) return
    onEscape(event)
    if (dialog.value) keepTabInside(dialog.value, event)
  }
  /** A button that goes when it is pressed leaves the focus to the page, where the dialog doesn't hear of keys. */
  function onLostKey(event: KeyboardEvent) {
    if (event.target === document.body && !dialog.value?.closest('[inert]')) onKey(event)
  }
  return { onKey }
}
