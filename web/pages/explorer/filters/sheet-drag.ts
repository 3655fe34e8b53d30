/** Pixels below the sheet's upper edge in which a drag begins. */
const HANDLE = 60
/** How far the sheet follows a finger, and how far it has to go to close. */
const FARTHEST = 300
const CLOSES = 100

interface Touch {
  startY: number
  y: number
  /** It began on the handle: elsewhere it scrolls the content. */
  onHandle: boolean
}

/** Lets a finger pull the sheet down by its upper edge. */
export function useSheetPull(sheet: () => HTMLElement | null, close: () => void) {
  let touch: Touch | null = null
  const way = () => (touch?.onHandle ? Math.max(0, touch.y - touch.startY) : 0)

  return {
    onTouchstart({ touches: [finger] }: TouchEvent) {
      const top = sheet()?.getBoundingClientRect().top ?? 0
      const y = finger!.clientY
      touch = { startY: y, y, onHandle: y - top < HANDLE }
    },
    onTouchmove({ touches: [finger] }: TouchEvent) {
      if (!touch) return
      touch.y = finger!.clientY
      const element = sheet()
      if (!element || !touch.onHandle) return
      element.style.transition = 'none'
      element.style.transform = `translateY(${Math.min(FARTHEST, way())}px)`
    },
    onTouchend() {
      const isFar = way() > CLOSES
      touch = null
      const element = sheet()
      element?.style.removeProperty('transition')
      element?.style.removeProperty('transform')
      if (isFar) close()
    },
  }
}
