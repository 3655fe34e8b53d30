import type { ToastType, ToastUtilsModule } from '#core/globals/interface.ts'
import { addStyles, buildCard, findStack, typeOf } from './card.ts'
import { sayInDialog } from './dialog.ts'
import { onHover, onSwipeAway } from './gestures.ts'

const MOST_WAITING = 5
/** Milliseconds: the longest exit, the pause before the next notice, what is left at least after a hover. */
const EXIT = 350
const PAUSE = 200
const LEFT_AT_LEAST = 500
/** Milliseconds in which a failure can be read before good news takes its place. */
const FAILURE = 3000

interface Notice {
  message: string
  type: ToastType
  duration: number
}
interface Shown extends Notice {
  said?: HTMLElement
  timer?: ReturnType<typeof setTimeout>
  /** Gives it its whole time once more, unless it is on its way out. */
  renew?: () => void
  /** Leaves as soon as it could be read, unless a mouse holds it. */
  giveWay?: () => void
}

const waiting: Notice[] = []
const onScreen = new Set<Shown>()

function show(message: string, type: ToastType = 'info', duration = 5000) {
  const notice = { message, type: typeOf(type), duration }
  const same = (other: Notice) => other.message === message && other.type === notice.type
  // Whoever fails a second time must not see the first notice go, as if all were well now.
  const shown = [...onScreen].find(other => other.renew && same(other))
  if (shown) return shown.renew!()
  if (waiting.length >= MOST_WAITING || waiting.some(same)) return
  waiting.push(notice)
  // Whoever succeeds at the second try must not go on reading that it failed, and try a third time.
  if (notice.type === 'success') for (const other of onScreen) if (other.type === 'error') other.giveWay?.()
  processQueue()
}

function processQueue() {
  if (onScreen.size) return
  const next = waiting.shift()
  if (next) display(next.message, next.type, next.duration)
}

function display(message: string, type: ToastType, duration: number) {
  addStyles()
  const notice: Shown = { message, type: typeOf(type), duration }
  const { card, close, progress } = buildCard(message, notice.type, duration)
  onScreen.add(notice)
  const stack = findStack()
  stack.append(card)
  notice.said = sayInDialog(message, stack)

  let left = duration
  let startedAt = 0
  let leaving = false
  const countDown = () => {
    clearTimeout(notice.timer)
    startedAt = Date.now()
    notice.timer = setTimeout(dismiss, left)
  }
  const remove = () => {
    if (!onScreen.delete(notice)) return
    card.remove()
    notice.said?.remove()
    setTimeout(processQueue, PAUSE)
  }
  notice.renew = () => {
    left = duration
    // In its place anew, its animation begins anew.
    card.append(progress)
    if (progress.style.animationPlayState !== 'paused') countDown()
  }
  notice.giveWay = () => {
    if (leaving || progress.style.animationPlayState === 'paused') return
    left = Math.max(0, Math.min(left, FAILURE) - (Date.now() - startedAt))
    countDown()
  }
  const dismiss = () => {
    if (leaving) return
    leaving = true
    notice.renew = undefined
    clearTimeout(notice.timer)
    card.classList.add('lu-toast-out')
    card.addEventListener('animationend', event => event.target === card && remove())
    setTimeout(remove, EXIT)
  }
  close.addEventListener('click', dismiss)
  onSwipeAway(card, dismiss)
  onHover(
    card,
    () => {
      clearTimeout(notice.timer)
      left = Math.max(LEFT_AT_LEAST, left - (Date.now() - startedAt))
      progress.style.animationPlayState = 'paused'
    },
    () => {
      if (leaving || !onScreen.has(notice)) return
      progress.style.animationPlayState = ''
      countDown()
    },
  )
  countDown()
}

function clear() {
  waiting.length = 0
  for (const { timer, said } of onScreen) {
    clearTimeout(timer)
    said?.remove()
  }
  onScreen.clear()
  for (const id of ['lu-toast-container', 'toast-container']) document.getElementById(id)?.replaceChildren()
}

const ToastUtils: ToastUtilsModule = {
  show,
  showToast: show,
  showOnce(message, type = 'info', duration = 2000) {
    clear()
    display(message, type, duration)
  },
  clear,
  processQueue,
  display,
}
window.ToastUtils ??= ToastUtils
