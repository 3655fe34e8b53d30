import { computed, onScopeDispose, type Ref, ref } from 'vue'
import { useLater } from '#ui/useLater.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useHaptics } from '../native/haptics.ts'
import {
  inside,
  lastPlace,
  nearSide,
  type Place,
  restingPlace,
  seenPlace,
  storedPlace,
  storePlace,
} from './tile-place.ts'
import { useFrame } from './useFrame.ts'

/** Pixels that a finger may move and still tap. */
const TAP = 5
/** Milliseconds: the way to the side, and the rest after a drag in which nothing counts as a tap. */
const GLIDE = 300
const REST = 100

const last = () => lastPlace(window.innerWidth, window.innerHeight)

const length = (name: string) =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue(name)) || 0

/** Just above the tab bar, on the right. */
function firstPlace(): Place {
  const { x, y } = last()
  return { x, y: Math.max(0, y - length('--bottom-tabs-height') - length('--sab')) }
}

interface Drag {
  pointer: number
  from: Place
  start: Place
  now: Place
  /** The farthest that the finger has been from where it came down. */
  way: number
  last: Place
}

/** Moves the tile of a running call. `remembered` is its place in this call, once somebody has moved it. */
export function useTileDrag(remembered: Ref<Place | undefined>) {
  const { impact } = useHaptics()
  const later = useLater()

  const chosenPlace = () =>
    remembered.value ? inside(remembered.value, last()) : (storedPlace(last()) ?? firstPlace())
  const place = ref(chosenPlace())
  const dragging = ref(false)
  const gliding = ref(false)
  const side = ref<'left' | 'right'>()
  let drag: Drag | undefined
  let quietUntil = 0
  let drops = 0
  let top = length('--sat')
  const seen = () => seenPlace(place.value, last(), top)

  const frame = useFrame(() => {
    if (!drag) return
    const dx = drag.now.x - drag.from.x
    const dy = drag.now.y - drag.from.y
    drag.way = Math.max(drag.way, Math.abs(dx) + Math.abs(dy))
    place.value = inside({ x: drag.start.x + dx, y: drag.start.y + dy }, drag.last)
    side.value = nearSide(place.value.x, drag.last)
  })

  function press(event: PointerEvent) {
    const { pointerId, pointerType, button, clientX: x, clientY: y } = event
    if (pointerType === 'mouse' && button !== 0) return
    stop()
    // Games run in frames, which would keep the moves above them for themselves.
    ;(event.currentTarget as Element).setPointerCapture(pointerId)
    quietUntil = 0
    // From where it is seen, so that it stays under the finger.
    const start = seen()
    drag = { pointer: pointerId, from: { x, y }, start, now: { x, y }, way: 0, last: last() }
    dragging.value = true
    gliding.value = false
    side.value = nearSide(place.value.x, drag.last)
    window.addEventListener('pointermove', move)
    window.addEventListener('pointerup', release)
    window.addEventListener('pointercancel', release)
  }
  function move({ pointerId, clientX: x, clientY: y }: PointerEvent) {
    if (pointerId !== drag?.pointer) return
    drag.now = { x, y }
    frame.ask()
  }
  function release({ pointerId, timeStamp }: PointerEvent) {
    if (pointerId !== drag?.pointer) return
    frame.flush()
    const { way, last } = drag
    stop()
    if (way > TAP) {
      place.value = restingPlace(place.value, last)
      gliding.value = true
      const drop = ++drops
      later(() => {
        if (drop === drops) gliding.value = false
      }, GLIDE)
      // By the clock of the events: a busy phone may handle the click that ends this drag much later.
      quietUntil = timeStamp + REST
      void impact('light')
    }
    remembered.value = place.value
    storePlace(place.value)
  }
  function stop() {
    frame.cancel()
    drag = undefined
    dragging.value = false
    side.value = undefined
    window.removeEventListener('pointermove', move)
    window.removeEventListener('pointerup', release)
    window.removeEventListener('pointercancel', release)
  }
  onScopeDispose(stop)

  const fit = useFrame(() => {
    top = length('--sat')
    if (!drag) place.value = chosenPlace()
  })
  useWindowEvent('resize', fit.ask)
  window.visualViewport?.addEventListener('resize', fit.ask)
  const onHidden = () => document.hidden && drag && stop()
  document.addEventListener('visibilitychange', onHidden)
  onScopeDispose(() => {
    window.visualViewport?.removeEventListener('resize', fit.ask)
    document.removeEventListener('visibilitychange', onHidden)
  })

  const isTap = ({ timeStamp }: Event) => timeStamp >= quietUntil
  return { place: computed(seen), dragging, gliding, side, press, isTap }
}
