import { setPlaying } from '#core/page/playing.ts'
import { tellApp } from './app.ts'

/** Says whether a run is on. Challenges and notices wait for its end, here and in the app around this page. */
export function tellPlaying(playing: boolean) {
  setPlaying(playing)
  tellApp({ type: 'playing', playing })
}
