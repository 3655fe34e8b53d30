/*
 * Shows an incoming call over the page, with the caller's portrait and name, the kind of call and
 * two answers. The constructor builds the elements once and keeps them hidden; `show` fills them
 * in and reveals them after a short pause, and `hide` undoes either stage. There is room for one
 * timer and one `uncover`, so a `show` should be followed by `hide` before the next.
 */
import { stacking } from '#core/look/stacking.ts'
import type { IncomingCall } from '#core/records/calls.ts'
import { element, icon } from '#web/frame/dom.ts'
import { cover, prepare } from './cover.ts'
import { fillPortrait } from './portrait.ts'

/** Milliseconds in which the styles can arrive, and a call that is over at once needn't be seen. */
const PAUSE = 150

/**
 * Puts the common prefix before an id: `reject-btn` becomes `incoming-call-reject-btn`.
 */
function withId<Made extends HTMLElement>(id: string, made: Made): Made {
  made.id = `incoming-call-${id}`
  return made
}

/** Rings over any page. */
export class RingScreen {
  private readonly photo = withId('avatar', element('div', 'portrait'))
  private readonly caller = withId('name', element('h2', '', 'Incoming Call'))
  private readonly typeIcon = withId('type-icon', icon('call', 'filled'))
  private readonly typeText = withId('type-text', element('span', '', 'Voice Call'))
  private readonly screen: HTMLElement
  private timer?: ReturnType<typeof setTimeout>
  private uncover?: () => void

  constructor(does: { accept(): unknown; decline(): unknown }) {
    this.photo.ariaHidden = 'true'
    const rings = element('div', 'rings', element('i'), element('i'), element('i'), this.photo)
    this.screen = withId(
      'overlay',
      element(
        'div',
        'lu-call-screen',
        element('p', 'badge', icon('verified_user', 'filled'), 'Secure Channel'),
        element('div', 'person', rings, this.caller, element('p', 'kind', this.typeIcon, this.typeText)),
        element(
          'div',
          'answers',
          answer('reject-btn', 'call_end', 'Decline', does.decline),
          answer('accept-btn', 'call', 'Accept', does.accept),
        ),
      ),
    )
    Object.assign(this.screen, { role: 'alertdialog', ariaLive: 'assertive', ariaLabel: 'Incoming call' })
    // Refers to the name and the kind of call by id, so both need theirs before this line. They
    // get them in the field initialisers, which run before the constructor's body.
    this.screen.setAttribute('aria-describedby', `${this.caller.id} ${this.typeText.id}`)
    // Scripts can focus the screen, but the Tab key doesn't stop at it.
    this.screen.tabIndex = -1
    this.screen.style.zIndex = String(stacking.CALL_INCOMING)
    this.screen.hidden = true
  }

  show({ caller_name, caller_avatar, call_type }: IncomingCall) {
    // Whatever isn't `video` is shown as a voice call.
    const isVideo = call_type === 'video'
    this.caller.textContent = caller_name
    fillPortrait(this.photo, caller_name, caller_avatar)
    this.typeIcon.textContent = isVideo ? 'videocam' : 'call'
    this.typeText.textContent = isVideo ? 'Video Call' : 'Voice Call'
    prepare(this.screen)
    // If `hide` comes within the pause, the timer is cleared and the call is neither seen nor
    // heard.
    this.timer = setTimeout(() => {
      this.screen.hidden = false
      // A call is too dear for a key pressed by mistake.
      this.uncover = cover(this.screen, () => {})
      // A browser that refuses it before the page was touched leaves a silent ring.
      void window.CallSoundManager?.playIncomingRing().catch(() => {})
    }, PAUSE)
  }

  hide() {
    clearTimeout(this.timer)
    this.screen.hidden = true
    // Forgotten once run, so a second `hide`, or one before the screen was revealed, does nothing
    // here.
    this.uncover?.()
    this.uncover = undefined
  }
}

function answer(id: string, picture: string, name: string, act: () => unknown) {
  const button = withId(id, element('button', '', icon(picture, 'filled sign'), element('span', '', name)))
  Object.assign(button, { type: 'button', title: name, onclick: () => void act() })
  return button
}
