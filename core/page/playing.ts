import { atSessionEnd } from './session-end.ts'

// A game's page says when a run is on; in the app, whose frame shows it, the player passes that on. The page's scripts
// each have a copy of this, so the mark stands on the page itself.

const MARK = 'is-playing'
const { classList } = document.documentElement

export function setPlaying(playing: boolean) {
  if (classList.contains(MARK) === playing) return
  classList.toggle(MARK, playing)
  window.dispatchEvent(new CustomEvent('games:playing', { detail: playing }))
}

export const isPlaying = () => classList.contains(MARK)

/** Nothing that can wait covers a running game: it is told when the run ends. */
export function afterPlay(tell: () => void) {
  if (!isPlaying()) return tell()
  const hear = ({ detail: playing }: CustomEvent<boolean>) => {
    if (playing) return
    forget()
    tell()
  }
  const stop = atSessionEnd(() => forget())
  function forget() {
    stop()
    window.removeEventListener('games:playing', hear)
  }
  window.addEventListener('games:playing', hear)
}
