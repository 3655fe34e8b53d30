import { byId } from '../kit/dom.ts'

const within = (event: Event, selector: string) =>
  event.target instanceof Element && !!event.target.closest(selector)

/** A press anywhere flaps, unless it is meant for something else. */
export function bindControls(flap: () => void) {
  const main = document.querySelector('main')!
  addEventListener('pointerdown', event => {
    if (!main.inert && !within(event, 'a, button, input, .overlay')) flap()
  })
  addEventListener('keydown', event => {
    const isSpace = event.key === ' '
    if ((!isSpace && event.key !== 'ArrowUp') || main.inert) return
    if (within(event, 'input') || (isSpace && within(event, 'a, button'))) return
    event.preventDefault()
    // A key that is held down is one flap.
    if (!event.repeat) flap()
  })
  // Who has clicked the speaker in flight goes on flapping with the space bar.
  const speaker = byId('sndBtn')
  speaker.addEventListener('click', event => event.detail && speaker.blur())
}
