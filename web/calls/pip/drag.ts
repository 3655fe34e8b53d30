import { inside, nearSide, type Place, restingPlace, storedPlace, storePlace } from '#core/calls/own-place.ts'
import { element } from '#web/frame/dom.ts'

const PIP_WIDTH = 320
const PIP_WIDTH_AUDIO = 320
const PIP_HEIGHT_AUDIO = 100
/** Up to this width of the window, bubbles are smaller. All of these are pixels. */
const NARROW = 768
const NARROW_WIDTH = 220
const NARROW_WIDTH_AUDIO = 240
/** A gesture that stays within this distance is a tap. */
const DRAG_THRESHOLD = 5
/** Milliseconds after a drag in which nothing counts as a click. */
const REST = 100

const GUIDE = 'video-call-pip-snap-guide'

/** Lets people drag the bubble around the window, and remembers where it was put. */
export class Drag {
  private bubble?: HTMLElement
  private place?: Place
  private gesture?: { x: number; y: number; from: Place; last: Place }
  /** The farthest that the running gesture, or the one that has just ended, went. */
  private distance = 0
  private side?: 'left' | 'right'
  private move?: PointerEvent
  private moveFrame = 0
  private resizeFrame = 0
  private rest?: ReturnType<typeof setTimeout>
  private isFollowing = false

  /** Whether a click now is one, and not the end of a drag. */
  get isTap(): boolean {
    return this.distance <= DRAG_THRESHOLD
  }

  /** Where the bubble is to be, before it is seen. */
  start(bubble: HTMLElement, isAudio: boolean) {
    // Something about the call has changed while the person holds it.
    if (this.gesture && this.bubble === bubble) return
    if (this.bubble !== bubble) this.letGo()
    this.bubble = bubble
    const last = this.lastPlace(this.measured() ?? usualSize(isAudio))
    const known = this.place && isWithin(this.place, last) ? this.place : firstPlace(last)
    this.place = storedPlace(last) ?? inside(known, last)
    for (const edge of ['left', 'top', 'right', 'bottom']) bubble.style.removeProperty(edge)
    bubble.classList.remove('video-call-pip-initial')
    this.put(this.place)
    bubble.addEventListener('pointerdown', this.onDown)
    addGuides()
    if (this.isFollowing) return
    this.isFollowing = true
    window.addEventListener('resize', this.onResize)
    window.visualViewport?.addEventListener('resize', this.onResize)
    document.addEventListener('visibilitychange', this.onHidden)
  }

  end() {
    this.letGo()
    this.isFollowing = false
    window.removeEventListener('resize', this.onResize)
    window.visualViewport?.removeEventListener('resize', this.onResize)
    document.removeEventListener('visibilitychange', this.onHidden)
    cancelAnimationFrame(this.resizeFrame)
    clearTimeout(this.rest)
    this.distance = 0
    for (const guide of document.querySelectorAll(`.${GUIDE}`)) guide.remove()
  }

  private letGo() {
    this.stopGesture()
    this.bubble?.removeEventListener('pointerdown', this.onDown)
    this.bubble?.classList.remove('pip-snap')
  }

  private measured(): { width: number; height: number } | undefined {
    const { width = 0, height = 0 } = this.bubble?.getBoundingClientRect() ?? {}
    return width && height ? { width, height } : undefined
  }
  private lastPlace({ width, height }: { width: number; height: number }): Place {
    return { x: Math.max(0, innerWidth - width), y: Math.max(0, innerHeight - height) }
  }
  private put({ x, y }: Place, isHeld = false) {
    // Wherever it was left, it keeps off the field of a chat that is opened later.
    const top = `min(${y}px, 100dvh - 100% - var(--lu-chat-field))`
    this.bubble!.style.transform = `translate3d(${x}px, ${top}, 0)${isHeld ? ' scale(1.05)' : ''}`
  }

  private readonly onDown = (event: PointerEvent) => {
    const size = this.measured()
    if (!size || !this.bubble || this.gesture) return
    clearTimeout(this.rest)
    this.distance = 0
    const { left, top } = this.bubble.getBoundingClientRect()
    const last = this.lastPlace(size)
    const from = inside({ x: left, y: top }, last)
    this.gesture = { x: event.clientX, y: event.clientY, from, last }
    this.place = from
    this.bubble.classList.remove('pip-snap')
    this.bubble.classList.add('dragging')
    this.put(from, true)
    addGuides()
    this.enter(nearSide(from.x, last))
    event.preventDefault()
    window.addEventListener('pointermove', this.onMove)
    window.addEventListener('pointerup', this.onUp)
    window.addEventListener('pointercancel', this.onUp)
  }

  private readonly onMove = (event: PointerEvent) => {
    this.move = event
    cancelAnimationFrame(this.moveFrame)
    this.moveFrame = requestAnimationFrame(() => this.follow())
  }
  private follow() {
    const { move, gesture } = this
    this.move = undefined
    if (!move || !gesture) return
    const [dx, dy] = [move.clientX - gesture.x, move.clientY - gesture.y]
    this.distance = Math.max(this.distance, Math.abs(dx) + Math.abs(dy))
    this.place = inside({ x: gesture.from.x + dx, y: gesture.from.y + dy }, gesture.last)
    this.put(this.place, true)
    this.enter(nearSide(this.place.x, gesture.last))
  }

  private readonly onUp = () => {
    this.follow()
    const { gesture, place } = this
    this.stopGesture()
    if (!gesture || !place) return
    const isDrag = !this.isTap
    this.place = isDrag ? restingPlace(place, gesture.last) : place
    if (isDrag) this.bubble?.classList.add('pip-snap')
    storePlace(this.place)
    this.put(this.place)
    // The click that ends a drag comes after this.
    const forget = () => {
      this.distance = 0
    }
    if (isDrag) this.rest = setTimeout(forget, REST)
    else forget()
  }

  private stopGesture() {
    this.gesture = this.move = undefined
    cancelAnimationFrame(this.moveFrame)
    window.removeEventListener('pointermove', this.onMove)
    window.removeEventListener('pointerup', this.onUp)
    window.removeEventListener('pointercancel', this.onUp)
    this.bubble?.classList.remove('dragging')
    this.enter(undefined)
  }

  private enter(side: 'left' | 'right' | undefined) {
    if (side === this.side) return
    this.side = side
    for (const one of ['left', 'right'])
      document.body.classList.toggle(`pip-in-snap-zone-${one}`, one === side)
    window.dispatchEvent(
      side
        ? new CustomEvent('pip:snap-zone-enter', { detail: { side } })
        : new CustomEvent('pip:snap-zone-leave', { detail: {} }),
    )
  }

  private readonly onResize = () => {
    cancelAnimationFrame(this.resizeFrame)
    this.resizeFrame = requestAnimationFrame(() => {
      const size = this.measured()
      if (this.gesture || !size || !this.place) return
      this.place = inside(this.place, this.lastPlace(size))
      this.put(this.place)
    })
  }

  private readonly onHidden = () => {
    if (!document.hidden || !this.gesture) return
    this.stopGesture()
    this.distance = 0
    if (this.place) this.put(this.place)
  }
}

const isWithin = ({ x, y }: Place, last: Place) => x >= 0 && y >= 0 && x <= last.x && y <= last.y

/** In the corner, but not under the question about cookies, which lies over everything. */
const firstPlace = ({ x, y }: Place): Place => ({
  x,
  y: y - (document.getElementById('cookie-consent-banner')?.offsetHeight ?? 0),
})

/** Of a bubble that nobody has seen yet. */
export function usualSize(isAudio: boolean): { width: number; height: number } {
  const narrow = isAudio ? NARROW_WIDTH_AUDIO : NARROW_WIDTH
  const wide = isAudio ? PIP_WIDTH_AUDIO : PIP_WIDTH
  const width = Math.min(innerWidth, innerWidth <= NARROW ? narrow : wide)
  return { width, height: isAudio ? PIP_HEIGHT_AUDIO : (width * 9) / 16 }
}

function addGuides() {
  for (const side of ['left', 'right']) {
    if (document.querySelector(`.${GUIDE}.${side}`)) continue
    const guide = element('i', `${GUIDE} ${side}`)
    guide.ariaHidden = 'true'
    document.body.append(guide)
  }
}
