import { computed, ref } from 'vue'
import { doubleTap, isZoomed, type Point, pinch, whole, type Zoom } from './photo-zoom.ts'

/** Pixels after which a movement has a direction. */
const SLOP = 10
/** Pixels of a swipe down that leaves the photos. */
const FAR = 100
/** Milliseconds and pixels between the two taps of a double one. */
const AGAIN = 300
const NEAR = 30

const frame = (): Point => ({ x: window.innerWidth, y: window.innerHeight })
const fromMiddle = ({ clientX, clientY }: Pick<Touch, 'clientX' | 'clientY'>): Point => ({
  x: clientX - window.innerWidth / 2,
  y: clientY - window.innerHeight / 2,
})

/** Fingers on photos that fill the screen: two enlarge, a double tap too, and one leaves them by a swipe down. */
export function usePhotoTouch(leave: () => void) {
  const zoom = ref<Zoom>(whole)
  /** Pixels that the finger has drawn the photos down. */
  const drop = ref(0)
  /** Fingers are on it: it follows them at once. */
  const isHeld = ref(false)

  let pinched: { from: [Point, Point]; zoom: Zoom } | null = null
  let start: (Point & { way?: 'down' | 'other' }) | null = null

  function reset() {
    zoom.value = whole
    drop.value = 0
    isHeld.value = false
    pinched = start = null
  }

  function onTouchStart({ touches }: TouchEvent) {
    start = touches.length === 1 ? fromMiddle(touches[0]!) : null
    if (touches.length !== 2) return
    drop.value = 0
    isHeld.value = true
    pinched = { from: [fromMiddle(touches[0]!), fromMiddle(touches[1]!)], zoom: zoom.value }
  }

  function onTouchMove(event: TouchEvent) {
    const [first, second] = event.touches
    if (pinched && first && second) {
      if (event.cancelable) event.preventDefault()
      zoom.value = pinch(pinched.zoom, pinched.from, [fromMiddle(first), fromMiddle(second)], frame())
      return
    }
    if (!start || !first || isZoomed(zoom.value)) return
    const { x, y } = fromMiddle(first)
    const [across, down] = [Math.abs(x - start.x), y - start.y]
    if (Math.max(across, Math.abs(down)) > SLOP) start.way ??= down > across ? 'down' : 'other'
    if (start.way !== 'down') return
    if (event.cancelable) event.preventDefault()
    isHeld.value = true
    drop.value = Math.max(0, down)
  }

  function letGo(mayLeave: boolean) {
    const isFar = mayLeave && drop.value > FAR
    drop.value = 0
    isHeld.value = false
    pinched = start = null
    if (!isZoomed(zoom.value)) zoom.value = whole
    if (isFar) leave()
  }
  // With one of two fingers still down, nothing new begins.
  function onTouchEnd({ touches }: TouchEvent) {
    if (!touches.length) letGo(true)
    else pinched = start = null
  }
  const onTouchCancel = () => letGo(false)

  function toggleZoom(at: Point = { x: 0, y: 0 }) {
    zoom.value = doubleTap(zoom.value, at, frame())
  }
  let tapped: (Point & { at: number }) | null = null
  /** The phones' web views don't agree on what a double click is. */
  function onClick(event: MouseEvent) {
    const place = fromMiddle(event)
    const now = performance.now()
    if (tapped && now - tapped.at < AGAIN && Math.hypot(place.x - tapped.x, place.y - tapped.y) < NEAR) {
      toggleZoom(place)
      tapped = null
    } else tapped = { ...place, at: now }
  }

  /** The photos move half as far as the finger, and fade. */
  const dropStyle = computed(() =>
    drop.value
      ? { transform: `translateY(${drop.value / 2}px)`, opacity: Math.max(0.3, 1 - drop.value / 400) }
      : undefined,
  )
  const zoomStyle = computed(() => {
    const { scale, x, y } = zoom.value
    return { transform: `translate(${x}px, ${y}px) scale(${scale})` }
  })
  return {
    isHeld,
    dropStyle,
    zoomStyle,
    reset,
    toggleZoom,
    onClick,
    onTouchStart,
    onTouchMove,
    onTouchEnd,
    onTouchCancel,
  }
}
