import type { CallsRecord } from '#core/calls/record.ts'
import { stacking } from '#core/look/stacking.ts'
import { element, icon } from '#web/frame/dom.ts'
import { type CallActions, callControls } from './controls.ts'
import { count } from './count.ts'
import { cover, prepare } from './cover.ts'
import { followLevels } from './level.ts'
import { play, unplug } from './play.ts'
import { fillPortrait } from './portrait.ts'

function withId<Made extends HTMLElement>(id: string, made: Made): Made {
  made.id = `global-${id}`
  return made
}

/** The running call over the whole window: made for one call, out of sight while that is in its bubble. */
export class CallScreen {
  private screen?: HTMLElement
  private update?: (record: CallsRecord, startedAt: number | null) => void
  /** What goes on while it is seen, and for which value. */
  private readonly running = new Map<string, { value: unknown; end: () => void }>()

  constructor(private readonly does: CallActions) {}

  show(record: CallsRecord, startedAt: number | null) {
    this.screen ??= this.build(record)
    const { screen } = this
    prepare(screen)
    screen.hidden = false
    this.run('cover', true, () => cover(screen, this.does.minimize))
    this.update?.(record, startedAt)
  }

  /** Nothing plays, counts or measures any more. */
  hide() {
    if (!this.screen) return
    for (const { end } of this.running.values()) end()
    this.running.clear()
    for (const player of this.screen.querySelectorAll<HTMLMediaElement>('video, audio')) unplug(player)
    this.screen.hidden = true
  }

  remove() {
    this.hide()
    this.screen?.remove()
    this.screen = this.update = undefined
  }

  /** Starts anew whenever its value is another one. */
  private run(what: string, value: unknown, start: () => () => void) {
    const now = this.running.get(what)
    if (now?.value === value) return
    now?.end()
    this.running.set(what, { value, end: start() })
  }

  private build({ callType, peerName, peerAvatar }: CallsRecord): HTMLElement {
    const isVideo = callType === 'video'
    const name = peerName || 'Call'
    const peer = withId('call-remote-video', element('video'))
    const own = withId('call-local-video', element('video'))
    // The voice has a player of its own: one that waits for a picture is silent until it comes.
    const sound = withId('call-remote-audio', element('audio'))
    const portrait = element('div', 'portrait')
    portrait.ariaHidden = 'true'
    fillPortrait(portrait, name, peerAvatar)
    const state = element('p', 'state')
    state.role = 'status'
    const waiting = element('div', 'person', portrait, element('p', 'name', name), state)
    if (isVideo) withId('call-waiting', waiting)
    const time = withId('call-duration', element('span', '', '00:00'))
    const controls = callControls(isVideo, this.does, () => own.classList.toggle('blur-video'))

    const badge = element('p', 'badge', icon('verified_user', 'filled'), 'WebRTC Call')
    const head = element(
      'div',
      'head',
      badge,
      element('h2', '', name),
      element('p', 'time', element('i', 'dot'), time),
    )
    // One's own picture stays in sight while the other's is missing.
    const ownTile = element('div', 'own', own, element('span', '', 'YOU'))
    const people = isVideo ? [peer, element('div', 'shade'), waiting, ownTile] : [waiting]
    const look = `lu-call-screen ${isVideo ? 'video-call-overlay' : 'audio-call-overlay'}`
    const screen = withId('active-call-overlay', element('div', look, ...people, sound, head, controls.bar))
    Object.assign(screen, { role: 'dialog', ariaModal: 'true', tabIndex: -1 })
    screen.ariaLabel = `${isVideo ? 'Video' : 'Voice'} call with ${name}`
    screen.style.zIndex = String(stacking.CALL_ACTIVE)

    let hasNoPicture = false
    /** Before the first real picture, a browser may report one of a few pixels. */
    const lookForPicture = () => {
      waiting.hidden = isVideo && !hasNoPicture && peer.videoWidth > 10 && peer.videoHeight > 10
    }
    for (const event of ['loadedmetadata', 'loadeddata', 'playing', 'resize'])
      peer.addEventListener(event, lookForPicture)

    this.update = (record, startedAt) => {
      const { remoteStream, localStream, isMuted } = record
      hasNoPicture = record.isPeerCameraOff || record.isReconnecting
      const text = stateText(record)
      // Every change is read aloud, also one to the same words.
      if (state.textContent !== text) state.textContent = text
      controls.show(record)
      play(sound, remoteStream)
      if (isVideo) {
        play(peer, remoteStream, true)
        play(own, localStream, true)
      }
      lookForPicture()
      if (startedAt !== null) this.run('time', startedAt, () => count(time, startedAt))
      if (isVideo) return
      this.run('levels', `${localStream?.id} ${remoteStream?.id} ${isMuted}`, () =>
        followLevels([isMuted ? null : localStream, remoteStream], ([here = 0, there = 0]) => {
          controls.showLevel(here)
          portrait.style.setProperty('--level', String(there))
        }),
      )
    }
    return screen
  }
}

function stateText({ callState, callType, isPeerCameraOff, isReconnecting }: CallsRecord): string {
  if (callState === 'ringing-out') return 'Calling...'
  if (callState !== 'connected' || isReconnecting) return 'Connecting...'
  if (callType !== 'video') return 'Voice call connected'
  return isPeerCameraOff ? 'Camera off' : 'Connecting...'
}
