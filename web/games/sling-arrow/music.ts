import { rAC } from './sound.ts'
import { noiseBuffer } from './synth.ts'
import { TRACKS } from './tracks.ts'

const KEYS = { track: 'slingTrack', muted: 'slingMuted' } as const
const SWITCH_MS = 420

function stored(key: string) {
  try {
    return localStorage.getItem(key)
  } catch {
    return null
  }
}

const chosen = Number.parseInt(stored(KEYS.track) ?? '', 10)
let musicTrack = chosen >= 0 && chosen < TRACKS.length ? chosen : 0
/** Ends what plays. */
let end: (() => void) | undefined
let step: ReturnType<typeof setTimeout> | undefined
/** The next track comes when the last one has faded out. */
let coming: ReturnType<typeof setTimeout> | undefined

const toggles = document.querySelectorAll('.btnMusicToggle')
function updateMusicUI() {
  for (const toggle of toggles) toggle.textContent = `${end ? 'Music' : 'Muted'}: ${TRACKS[musicTrack]!.name}`
}
function writeAudioPrefs() {
  try {
    localStorage.setItem(KEYS.track, String(musicTrack))
    localStorage.setItem(KEYS.muted, end || coming ? '0' : '1')
  } catch {}
}

function startTrack() {
  const graph = rAC()
  if (!graph || end) return
  const { ac, out } = graph
  const track = TRACKS[musicTrack]!
  const [bus, filter, echo, send] = [
    ac.createGain(),
    ac.createBiquadFilter(),
    ac.createConvolver(),
    ac.createGain(),
  ]
  bus.gain.setValueAtTime(0.001, ac.currentTime)
  bus.gain.linearRampToValueAtTime(0.5, ac.currentTime + 0.3)
  filter.type = 'lowpass'
  filter.frequency.value = track.cutoff
  filter.Q.value = 0.6
  echo.buffer = noiseBuffer(ac, 1.2, 3, 2)
  send.gain.value = track.echo
  filter.connect(bus)
  filter.connect(echo).connect(send).connect(bus)
  bus.connect(out)

  let beat = 0
  const next = () => {
    // A context that is stopped for a hidden page or a call would play all steps at once afterwards.
    if (!beat || ac.state === 'running') track.play({ ac, bus, filter }, beat)
    beat++
    step = setTimeout(next, track.stepMs)
  }
  step = setTimeout(next, 10)
  end = () => {
    clearTimeout(step)
    end = undefined
    const { gain } = bus
    const now = gain.value
    gain.cancelScheduledValues(ac.currentTime)
    gain.setValueAtTime(now, ac.currentTime)
    gain.linearRampToValueAtTime(0.001, ac.currentTime + 0.4)
    setTimeout(() => bus.disconnect(), 1000)
  }
}

/** Ends the music, and a change of tracks that is under way. */
function stopTrack() {
  clearTimeout(coming)
  coming = undefined
  end?.()
}

function toggleMusic() {
  if (end || coming) stopTrack()
  else startTrack()
  writeAudioPrefs()
  updateMusicUI()
}

function changeTrack(by: number) {
  const wasOn = end || coming
  musicTrack = (musicTrack + by) % TRACKS.length
  stopTrack()
  if (wasOn)
    coming = setTimeout(() => {
      coming = undefined
      startTrack()
      updateMusicUI()
    }, SWITCH_MS)
  writeAudioPrefs()
  updateMusicUI()
}

/** A hidden page is silent; what the player chose stays chosen for the next visit. */
function stopAllAudio() {
  stopTrack()
  updateMusicUI()
}

/** The buttons in the menu and over the field. Music that was on comes back at the first tap of a visit. */
export function wireMusic() {
  const each = (selector: string, run: () => void) => {
    for (const button of document.querySelectorAll(selector)) button.addEventListener('click', run)
  }
  each('.btnMusicToggle', toggleMusic)
  each('.btnNextTrack', () => changeTrack(1))
  each('.btnPrevTrack', () => changeTrack(2))
  document.addEventListener('visibilitychange', () => document.hidden && stopAllAudio())
  addEventListener('pagehide', stopAllAudio)
  for (const name of ['click', 'touchstart'] as const) {
    const first = (event: Event) => {
      // The music's own buttons say what they want, right after this.
      if ((event.target as Element).closest('.track-row')) return
      document.removeEventListener(name, first)
      if (stored(KEYS.muted) !== '0' || end || coming) return
      startTrack()
      updateMusicUI()
    }
    document.addEventListener(name, first, { passive: true })
  }
  updateMusicUI()
}
