import { element } from '#web/frame/dom.ts'
import { truth } from './bot.ts'
import { pick, shuffleArr } from './chance.ts'
import { formatAnswer } from './log.ts'
import { placePicture } from './pictures.ts'
import { cardText, locationOf } from './texts.ts'
import { emojis, type PlaceId, type QuestionId, questionIds } from './words/ids.ts'

const PLACES = 4
/** Beats for which the found place is seen. */
const REST = 3

/** The game in small: questions rule out one place after another. What is left goes into `found`. */
export function demo(found: HTMLElement) {
  const slip = element('div', 'slip')
  const places = element('div', 'places')
  let deck: PlaceId[] = []
  let left: PlaceId[] = []
  let secret: PlaceId
  let card: QuestionId | undefined
  let isAnswered = false
  let rest = 0

  function deal() {
    deck = shuffleArr(Object.keys(emojis) as PlaceId[]).slice(0, PLACES)
    left = [...deck]
    secret = pick(deck)
    card = undefined
    rest = REST
  }
  /** A question that some of the places answer with yes and others with no. */
  const nextCard = () =>
    shuffleArr([...questionIds]).find(id => new Set(left.map(place => truth(id, place))).size > 1)

  function draw() {
    const isFound = left.length === 1
    places.replaceChildren(
      ...deck.map(id => {
        const look = !left.includes(id) ? 'is-out' : isFound ? 'is-found' : ''
        return element('span', `stamp ${look}`, placePicture(locationOf(id)!))
      }),
    )
    found.replaceChildren(isFound ? placePicture(locationOf(secret)!) : element('b', '', '?'))
    found.classList.toggle('is-found', isFound)
    slip.replaceChildren(element('span', '', card ? cardText(card) : '…'))
    if (!card || !isAnswered) return
    const answer = truth(card, secret)
    slip.append(element('b', `answer ${answer}`, formatAnswer(answer)))
  }

  deal()
  return {
    root: element('div', 'demo', slip, places),
    draw,
    beat() {
      if (left.length === 1) {
        if (!rest--) deal()
      } else if (card && !isAnswered) {
        isAnswered = true
        left = left.filter(id => truth(card!, id) === truth(card!, secret))
      } else {
        card = nextCard()
        isAnswered = false
        // Nothing tells the last ones apart.
        if (!card) deal()
      }
      draw()
    },
  }
}
