import { nextTick, onScopeDispose, type Ref, ref, watch } from 'vue'

/** Milliseconds in which a sheet has slid in or out. */
const SLIDE = 340

/**
 * Slides a sheet in while `open` holds, and out afterwards. `model` is its owner's wish, which a sheet that closes by
 * itself changes once it is out; a sheet whose screen only lies behind another one keeps it.
 */
export function useSheetSlide(
  sheet: Readonly<Ref<HTMLElement | null>>,
  model: Ref<boolean>,
  open: Readonly<Ref<boolean>>,
) {
  /** In the page, though it may be on its way in or out. */
  const drawn = ref(false)
  const visible = ref(false)
  let openedAt = 0
  /** It closes by itself and has yet to tell its owner. */
  let closing = false
  let sliding: ReturnType<typeof setTimeout> | undefined

  watch(
    [open, model],
    async ([isOpen]) => {
      clearTimeout(sliding)
      // Its screen may go before it is closed: then it doesn't come back with it.
      if (closing) model.value = false
      closing = false
      if (isOpen) {
        openedAt = performance.now()
        drawn.value = true
        await nextTick()
        requestAnimationFrame(() => {
          // The sheet slides only from a place that it was seen at.
          void sheet.value?.offsetHeight
          visible.value = open.value
        })
      } else {
        sliding = setTimeout(() => (drawn.value &&= model.value), visible.value ? SLIDE : 0)
        visible.value = false
      }
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(sliding))

  function close() {
    if (!visible.value) return
    visible.value = false
    closing = true
    sliding = setTimeout(() => (model.value = false), SLIDE)
  }
  return { drawn, visible, close, hasArrived: () => performance.now() - openedAt >= SLIDE }
}
