import { computed, type Ref, ref } from 'vue'
import { isSameSession } from '#core/live/same-session.ts'
import type { LiveSession } from '#core/records/live.ts'
import { useLater } from '#ui/useLater.ts'

/** Parts of the window's height: from where on a release leads on, and from where on a drag grows heavy. */
const FAR = 0.3
const HEAVY = 0.4
/** What is left of the finger's way where nothing follows. */
const DRAG = 0.2
/** Pixels a second. */
const FLICK = 400
/** Pixels from which a drag is one. */
const MEANT = 4
/** Milliseconds for which the end of the list is told. */
const TOLD = 1600

const SLIDE_OUT = { duration: 280, easing: 'cubic-bezier(0.32, 0, 0.67, 0)', fill: 'forwards' } as const
const SPRING_BACK = { duration: 350, easing: 'cubic-bezier(0.34, 1.56, 0.64, 1)', fill: 'forwards' } as const

type Direction = 'up' | 'down'

interface Options {
  /** In their order, whatever the list is narrowed to. */
  sessions: Readonly<Ref<LiveSession[]>>
  currentSession: () => LiveSession | null | undefined
  hostMode: () => boolean
  isKeyboardVisible: Readonly<Ref<boolean>>
  isSwipeTransitioning: Readonly<Ref<boolean>>
  connectionOverlayVisible: () => boolean
  isStageParticipant: () => boolean
  onSwipeCommit: (target: LiveSession, direction: Direction) => void
  /** What moves with the finger. */
  getContentEl: () => HTMLElement | null | undefined
  getPeekEl: () => HTMLElement | null | undefined
  onEndOfList?: () => void
}

const to = (y: number) => ({ transform: `translateY(${y}px)` })

/** Leads from one stream to its neighbours by a drag up or down. */
export function useLiveSwipe(options: Options) {
  const { sessions } = options
  const later = useLater()

  const swipeIndex = computed(() => {
    const id = options.currentSession()?.live_session_id
    return sessions.value.findIndex(session => isSameSession(session.live_session_id, id))
  })
  const nextSwipeSession = computed(() => sessions.value[swipeIndex.value + 1] ?? null)
  const prevSwipeSession = computed(() => sessions.value[swipeIndex.value - 1] ?? null)
  const atStart = computed(() => swipeIndex.value <= 0)
  const atEnd = computed(() => !nextSwipeSession.value)
  const swipeEnabled = computed(
    () =>
      !options.hostMode() &&
      !options.isKeyboardVisible.value &&
      !options.isSwipeTransitioning.value &&
      !options.connectionOverlayVisible() &&
      !options.isStageParticipant(),
  )

  const peekDeltaY = ref(0)
  const isPeeking = ref(false)
  const showEndTop = ref(false)
  const showEndBot = ref(false)

  let start: { finger: number; y: number; at: number } | null = null
  /** The way back, which the next touch takes over. */
  let springing: Animation | undefined
  /** On the way to the neighbour: nothing stops that any more. */
  let isLeaving = false

  /** Follows the finger, unwillingly where nothing follows. */
  function pulled(way: number): number {
    const light = HEAVY * window.innerHeight
    const isEnd = way < 0 ? atEnd.value : atStart.value
    if (!isEnd || Math.abs(way) <= light) return way
    return Math.sign(way) * (light + (Math.abs(way) - light) * DRAG)
  }
  const fingerOf = ({ changedTouches }: TouchEvent) =>
    [...changedTouches].find(({ identifier }) => identifier === start?.finger)

  function onTouchStart({ changedTouches: [touch] }: TouchEvent) {
    if (start || isLeaving || !touch || !swipeEnabled.value) return
    if (springing) {
      // Told a frame later, it would disturb the new drag.
      springing.oncancel = null
      springing.cancel()
      settle()
    }
    start = { finger: touch.identifier, y: touch.clientY, at: performance.now() }
  }
  function onTouchMove(event: TouchEvent) {
    const touch = fingerOf(event)
    if (!start || !touch || !swipeEnabled.value) return
    const offset = pulled(touch.clientY - start.y)
    peekDeltaY.value = offset
    isPeeking.value = Math.abs(offset) > MEANT
    const content = options.getContentEl()
    if (content) content.style.transform = to(offset).transform
  }
  function onTouchEnd(event: TouchEvent) {
    if (!start || !fingerOf(event)) return
    const { at } = start
    start = null
    const offset = peekDeltaY.value
    // A tap: it is for whatever lies there.
    if (!isPeeking.value) return settle()
    const speed = (Math.abs(offset) * 1000) / Math.max(1, performance.now() - at)
    const direction = offset < 0 ? 'up' : 'down'
    const target = offset < 0 ? nextSwipeSession.value : prevSwipeSession.value
    const isMeant = Math.abs(offset) > FAR * window.innerHeight || speed > FLICK
    if (target && isMeant && event.type !== 'touchcancel') return slideOut(direction, target)
    if (!target) tellEnd(direction)
    springing = move(options.getContentEl(), [offset, 0], SPRING_BACK, settle)
  }

  function settle() {
    springing = undefined
    isLeaving = false
    const content = options.getContentEl()
    if (content) content.style.transform = ''
    peekDeltaY.value = 0
    isPeeking.value = false
  }
  function slideOut(direction: Direction, target: LiveSession) {
    const height = direction === 'up' ? window.innerHeight : -window.innerHeight
    const offset = peekDeltaY.value
    isLeaving = true
    const peek = move(options.getPeekEl(), [offset + height, 0], SLIDE_OUT)
    move(options.getContentEl(), [offset, -height], SLIDE_OUT, () => {
      peek?.cancel()
      settle()
      options.onSwipeCommit(target, direction)
    })
  }
  /** `then` runs in any case, also when there is nothing to move or the movement is called off. */
  function move(
    element: HTMLElement | null | undefined,
    [from, end]: [from: number, end: number],
    timing: KeyframeAnimationOptions,
    then?: () => void,
  ) {
    const animation = element?.animate?.([to(from), to(end)], timing)
    if (!animation) return void then?.()
    let isOver = false
    animation.onfinish = animation.oncancel = () => {
      if (isOver) return
      isOver = true
      if (!then) return
      animation.cancel()
      then()
    }
    return animation
  }

  function tellEnd(direction: Direction) {
    options.onEndOfList?.()
    const notice = direction === 'up' ? showEndBot : showEndTop
    notice.value = true
    later(() => {
      notice.value = false
    }, TOLD)
  }

  return {
    swipeIndex,
    nextSwipeSession,
    prevSwipeSession,
    atStart,
    atEnd,
    swipeEnabled,
    isPeeking,
    peekDeltaY,
    showEndTop,
    showEndBot,
    onTouchStart,
    onTouchMove,
    onTouchEnd,
  }
}
