/*
 * Shows and hides the floating call bubble, and offers both as `window.VideoCallPip`. `show` gets
 * the bubble, ends what ran for the former call, then sets up dragging, quality, streams and
 * buttons. What has to be ended later is collected in `ends`, which `stop` empties. `hide` also
 * raises the counter `shows`, so a `show` still waiting gives up.
 */
import type { PipConfig, VideoCallPipModule } from '#core/globals/web-calls.ts'
import { element, icon } from '#web/frame/dom.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'
import { count } from '../count.ts'
import { play, unplug } from '../play.ts'
import { Drag } from './drag.ts'
import { bubbleFor, byId } from './markup.ts'
import { followQuality, showQuality } from './quality.ts'
import './video-call-pip.css'

const drag = new Drag()
/** Counts what was asked for: an earlier call of `show` may still wait for its markup. */
let shows = 0
let bubble: HTMLElement | undefined
const ends: (() => void)[] = []
const stop = () => {
  for (const end of ends.splice(0)) end()
}

async function show(config: PipConfig = {}) {
  const mine = ++shows
  const isCurrent = () => mine === shows
  const isAudio = config.callType === 'audio'
  const found = await bubbleFor(isAudio ? 'audio' : 'video', isCurrent)
  // This check has to come before the next: `bubbleFor` also yields nothing for a call that was
  // overtaken, and that deserves no warning.
  if (!isCurrent()) return
  if (!found) return console.warn('VideoCallPip.show: #video-call-pip not found after _ensureLoaded')
  // The same bubble may serve the next call, so the old quality timer and clock must end before
  // new ones start.
  stop()
  bubble = found
  drag.start(found, isAudio)
  showQuality(config.connectionQuality)
  ends.push(followQuality(config.peerConnection))
  if (isAudio) showVoice(config)
  else {
    play(byId<HTMLVideoElement>('remote-video-pip'), config.remoteStream)
    // Muted, so that people don't hear themselves.
    play(byId<HTMLVideoElement>('local-video-pip'), config.localStream, true)
  }
  whenPressed('pip-maximize-btn', config.onMaximize)
  whenPressed('pip-end-btn', config.onEnd)
  found.style.display = 'block'
  found.style.visibility = 'visible'
}

function showVoice({ peerName, peerAvatar, remoteStream, callStartTime }: PipConfig) {
  const name = byId('pip-audio-name')
  if (name) name.textContent = peerName || 'Voice Call'
  const photo = avatarAddress(peerAvatar)
  const picture = photo ? Object.assign(element('img'), { src: photo, alt: '' }) : icon('person', 'filled')
  byId('pip-audio-avatar')?.replaceChildren(picture)
  play(byId<HTMLAudioElement>('pip-remote-audio'), remoteStream)
  const time = byId('pip-audio-duration')
  if (time) ends.push(count(time, callStartTime || Date.now()))
}

function whenPressed(id: string, act?: () => void) {
  const button = byId(id)
  if (!button) return
  // Assigned rather than added: on a reused bubble it replaces the former call's handler, even if
  // this call has none.
  button.onclick = event => {
    event.stopPropagation()
    // A drag may end on a button. Keys never drag.
    if (drag.isTap) act?.()
  }
}

function hide() {
  shows++
  stop()
  drag.end()
  for (const id of ['remote-video-pip', 'local-video-pip', 'pip-remote-audio'])
    unplug(byId<HTMLMediaElement>(id))
  // Hidden but kept in the page, where `bubbleFor` can find it for the next call.
  if (bubble) bubble.style.display = 'none'
}

window.VideoCallPip = { show, hide } satisfies VideoCallPipModule
