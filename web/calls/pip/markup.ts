/*
 * Gets the markup of the floating call bubble into the page, in a video or an audio form.
 * `bubbleFor` makes sure of the stylesheet and the portal, then hands back the bubble built last
 * if it fits, or else writes new markup into the portal. Video markup comes from the server once
 * it has given a usable answer, and until then from the bundled copy.
 */
import { element } from '#web/frame/dom.ts'
// The same as is served: a site may serve another one.
import video from '../../public/calls/pip/index.html?raw'

export type Mode = 'video' | 'audio'
export const byId = <Found extends HTMLElement>(id: string) => document.getElementById(id) as Found | null

const audio = `
<div id="video-call-pip" class="video-call-pip video-call-pip-audio" role="region" aria-label="Call">
  <audio id="pip-remote-audio" autoplay></audio>
  <span id="pip-audio-avatar" aria-hidden="true"></span>
  <div class="words"><p id="pip-audio-name">Call</p><p id="pip-audio-duration">00:00</p></div>
  <span id="pip-quality-dot" class="pip-quality-dot" role="img" aria-label="Connection quality"></span>
  <div class="video-call-pip-hover">
    <button id="pip-maximize-btn" type="button" title="Maximize"><span class="material-symbols-outlined" aria-hidden="true">fullscreen</span></button>
    <button id="pip-end-btn" type="button" title="End Call"><span class="material-symbols-outlined" aria-hidden="true">close</span></button>
  </div>
</div>`

let served: string | undefined
async function servedVideo(): Promise<string> {
  try {
    const reply = await fetch('/calls/pip/')
    // A refused answer becomes an empty text, which fails the test below. Failures aren't
    // remembered, so the next video bubble that has to be built asks again.
    const text = reply.ok ? await reply.text() : ''
    // A site without this page may answer with a whole one.
    if (text.includes('id="video-call-pip"') && !/<html/i.test(text)) served = text
  } catch (error) {
    const why = (error as Error).message
    console.warn('VideoCallPip: fetch /calls/pip/ failed, using inline fallback', why)
  }
  return served ?? video
}

function portal(): HTMLElement {
  const found = byId('video-call-pip-portal')
  if (found) return found
  const made = element('div')
  made.id = 'video-call-pip-portal'
  document.body.prepend(made)
  return made
}

let built: { bubble: HTMLElement; mode: Mode } | undefined

/** The bubble for calls of that kind, once its markup is there. `isWanted` is asked after the wait. */
export async function bubbleFor(mode: Mode, isWanted: () => boolean): Promise<HTMLElement | undefined> {
  if (!document.querySelector('link[href*="video-call-pip"]')) {
    const link = { rel: 'stylesheet', href: '/css/video-call-pip.css' }
    document.head.append(Object.assign(document.createElement('link'), link))
  }
  const host = portal()
  // A bubble that was taken out of the portal doesn't count, or calls would be shown in a detached
  // element.
  if (built?.mode === mode && host.contains(built.bubble)) return built.bubble
  const markup = mode === 'audio' ? audio : (served ?? (await servedVideo()))
  // While a video bubble waits for its fetch, a newer audio call may have built its own. Writing
  // now would wipe that one out.
  if (!isWanted()) return
  host.innerHTML = markup
  const bubble = byId('video-call-pip') ?? (host.firstElementChild as HTMLElement | null)
  built = bubble ? { bubble, mode } : undefined
  return bubble ?? undefined
}
