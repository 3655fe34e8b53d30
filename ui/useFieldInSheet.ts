import { onScopeDispose, type Ref, watch } from 'vue'
import { useKeyboard } from './host.ts'

/** These open a picker instead of the keyboard. */
const PICKERS = ['date', 'datetime-local', 'month', 'time', 'week']
/** Milliseconds until the keyboard, or the picker, has made its room. */
const KEYBOARD = 260
const PICKER = 80

/** Scrolls the field that is being filled in to where it can be seen. */
export function useFieldInSheet(content: Readonly<Ref<HTMLElement | null>>, isOpen: () => boolean) {
  const { keyboardHeight } = useKeyboard()
  let waiting: ReturnType<typeof setTimeout> | undefined
  const cancel = () => clearTimeout(waiting)

  function showField() {
    const { activeElement } = document
    const isPicker = activeElement instanceof HTMLInputElement && PICKERS.includes(activeElement.type)
    if (!isOpen() || !(isPicker || keyboardHeight.value > 0)) return
    cancel()
    waiting = setTimeout(
      () => {
        const field = document.activeElement
        if (content.value?.contains(field)) field?.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
      },
      isPicker ? PICKER : KEYBOARD,
    )
  }
  watch(keyboardHeight, (height, before) => height > 0 && !before && showField())
  watch(isOpen, open => open || cancel())
  onScopeDispose(cancel)
  return { showField }
}
