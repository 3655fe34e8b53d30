import { type CSSProperties, onScopeDispose, reactive } from 'vue'
import type { RouteLocationNormalizedLoaded, Router } from 'vue-router'
import { hasOpenLayer } from '#core/page/open-layers.ts'
import { followLostTouch } from '#ui/lost-touch.ts'
import { useHaptics } from '../native/haptics.ts'
import { previousRoute } from './previous-route.ts'

/** Pixels from the left in which a swipe may begin. */
const EDGE = 25
/** Pixels after which a movement has a direction, and how clearly it must go sideways. */
const DIRECTION = 10
const DOMINANCE = 1.5
/** Pixels a second. */
const FLICK = 300
const SPRING_BACK = 'transform 0.32s cubic-bezier(0.34, 1.56, 0.64, 1)'
const SPRING_BACK_MS = 350

interface Options {
  /** Whether a swipe may lead to the screen of that name. */
  canEngage?: (previous: string | undefined) => boolean
}

const clamp = (value: number, lowest: number, highest: number) => Math.min(highest, Math.max(lowest, value))

/** How long the rest of the way takes, in milliseconds, for a finger that left at this speed (pixels a second). */
export function exitTime(velocity: number, way: number): number {
  return clamp(Math.round(Math.min(150 - 0.06 * velocity, (way / Math.max(velocity, 700)) * 1000)), 60, 165)
}

/** Lets a finger that comes in from the left edge drag the screen away and go back. */
export function useSwipeBack(
  route: Pick<RouteLocationNormalizedLoaded, 'meta'>,
  router: Router,
  { canEngage }: Options = {},
) {
  const dragState = reactive({
    active: false,
    deltaX: 0,
    /** 0 to 1. */
    progress: 0,
    /** It goes sideways for certain. */
    locked: false,
    currentStyle: undefined as CSSProperties | undefined,
    prevRouteName: undefined as string | undefined,
    exitFromX: null as number | null,
    exitDuration: 0,
  })

  let element: HTMLElement | null = null
  let leaveTouch = () => {}
  let start = { x: 0, y: 0, at: 0 }
  let frame = 0
  let springing: ReturnType<typeof setTimeout> | undefined

  const setElement = (given: HTMLElement | null) => {
    element = given
  }

  function onTouchStart({ touches, target }: TouchEvent) {
    const { clientX: x, clientY: y } = touches[0]!
    if (dragState.active || dragState.exitFromX !== null) return
    if (x > EDGE || !route.meta.subPage || hasOpenLayer()) return
    const previous = previousRoute(router)?.name as string | undefined
    if (canEngage && !canEngage(previous)) return
    reset()
    start = { x, y, at: performance.now() }
    dragState.active = true
    dragState.prevRouteName = previous
    // Not passive: the page must not scroll under a swipe.
    element?.addEventListener('touchmove', onTouchMove, { passive: false })
    leaveTouch = followLostTouch(target, { move: onTouchMove, end: onTouchEnd, cancel: onTouchCancel })
  }

  function onTouchMove(event: TouchEvent) {
    const { clientX, clientY } = event.touches[0]!
    const dx = clientX - start.x
    const dy = Math.abs(clientY - start.y)
    if (!dragState.locked) {
      if (dx > DIRECTION && dx > DOMINANCE * dy) dragState.locked = true
      else if (dy > DIRECTION) return reset()
      else return
    }
    if (event.cancelable) event.preventDefault()
    dragState.deltaX = Math.max(0, dx)
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(draw)
  }

  function draw() {
    dragState.progress = clamp(dragState.deltaX / window.innerWidth, 0, 1)
    const x = Math.round(dragState.progress * window.innerWidth)
    dragState.currentStyle = { transform: `translateX(${x}px)`, transition: 'none', willChange: 'transform' }
  }

  function onTouchEnd() {
    if (!dragState.active) return
    const { deltaX, locked } = dragState
    const velocity = (deltaX / Math.max(performance.now() - start.at, 1)) * 1000
    if (!locked || (velocity <= FLICK && deltaX <= window.innerWidth / 2)) return reset(locked)

    void useHaptics().tap()
    letGo()
    dragState.exitFromX = deltaX
    dragState.exitDuration = exitTime(velocity, Math.max(0, window.innerWidth - deltaX))
    // Something may hold the person on this screen, or the other one can't be fetched.
    const end = (holds: boolean) => {
      for (const stop of stops) stop()
      if (holds) springBack()
    }
    const stops = [router.afterEach((_to, _from, failure) => end(!!failure)), router.onError(() => end(true))]
    router.back()
  }
  const onTouchCancel = () => {
    if (dragState.active) reset(dragState.locked)
  }

  function letGo() {
    element?.removeEventListener('touchmove', onTouchMove)
    leaveTouch()
    cancelAnimationFrame(frame)
    clearTimeout(springing)
    dragState.active = false
  }
  function reset(springs = false) {
    letGo()
    dragState.deltaX = dragState.progress = 0
    if (springs) {
      dragState.currentStyle = { transform: 'translateX(0)', transition: SPRING_BACK }
      springing = setTimeout(reset, SPRING_BACK_MS)
    } else {
      dragState.locked = false
      dragState.currentStyle = undefined
    }
  }
  function endExit(springs = false) {
    dragState.exitFromX = null
    dragState.exitDuration = 0
    reset(springs)
  }
  const springBack = () => endExit(true)
  const clearExit = () => endExit()

  onScopeDispose(letGo)
  return { dragState, setElement, onTouchStart, onTouchMove, onTouchEnd, onTouchCancel, clearExit }
}
