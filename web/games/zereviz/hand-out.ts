/*
 * Hands the cards round on one phone: each player in turn taps the closed card, reads it, and
 * closes it for the next. The seat in turn and whether its card is open are kept in sfState, and
 * the page is redrawn from these two. A card closes by its button or by a timer, both through the
 * same function, which moves on by one seat. After the last seat the screen names who asks first.
 */
import { element } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { pulse } from '../kit/pulse.ts'
import { seat } from './group.ts'
import { placePicture, spyPicture } from './pictures.ts'
import { goScreen, isShown } from './screens.ts'
import { sfxReveal, sfxSpyReveal } from './sound.ts'
import { sfState } from './state.ts'
import { inEveryLanguage, locationOf, roleAt, T } from './texts.ts'

let cardTimer: ReturnType<typeof setTimeout> | undefined
export const stopCardTimer = () => clearTimeout(cardTimer)

const player = () => sfState.players[sfState.distIdx]!

function spyCard() {
  const warning = element('p')
  warning.innerHTML = T('spyWarnText')
  return [element('p', 'label', T('topSecret')), spyPicture(), element('h3', '', T('youAreSpy')), warning]
}
/**
 * Needs a player who isn't the spy, since the deal gives the spy no entry among the roles.
 */
function missionCard() {
  const place = locationOf(sfState.ppLocation)!
  return [
    element('p', 'label', T('missionBrief')),
    placePicture(place),
    element('p', 'label', T('locationLabel')),
    element('h3', '', place.name),
    element('p', 'label', T('yourRoleLabel')),
    element('p', 'role', roleAt(place.id, sfState.roles[player().id]!)),
  ]
}

function draw() {
  const { players, distIdx, cardRevealed, spyId } = sfState
  // Two of the same name are told apart by their seats.
  setText(byId('distSeat'), seat(distIdx))
  setText(byId('distName'), player().name.toUpperCase())
  // With distIdx 2 of four players the marks are done, done, now and an empty one.
  byId('distProgress').replaceChildren(
    ...players.map((_, n) => element('i', n < distIdx ? 'done' : n === distIdx ? 'now' : '')),
  )
  byId('distProgress').ariaLabel = `${distIdx + 1}/${players.length}`
  byId('tapCard').classList.toggle('hidden', cardRevealed)
  byId('openCard').classList.toggle('hidden', !cardRevealed)
  // A card that isn't turned is nowhere on the page.
  const isSpy = player().id === spyId
  byId('openCard').classList.toggle('is-spy', cardRevealed && isSpy)
  byId('cardText').replaceChildren(...(cardRevealed ? (isSpy ? spyCard() : missionCard()) : []))
}

/**
 * Leaves distIdx alone, because it also opens the turn of each later player; a new deal is what
 * sets it back to 0.
 */
export function startDistribution() {
  sfState.cardRevealed = false
  draw()
  goScreen('distScreen')
}

function revealCard() {
  // A second tap would start another timer and lose the handle of the first, which could then no
  // longer be stopped.
  if (sfState.cardRevealed) return
  sfState.cardRevealed = true
  draw()
  sfxReveal()
  // For everybody: the whole table listens, and would hear who the spy is.
  sfxSpyReveal()
  pulse('medium')
  const ms = 1000 * sfState.cardTimeSec
  byId('cardTime').animate({ scale: ['1 1', '0 1'] }, { duration: ms, fill: 'forwards' })
  cardTimer = setTimeout(confirmCardSeen, ms)
}

function confirmCardSeen() {
  // Button and timer can both come here for one card. The first to do so closes it, so the second
  // can't skip a player.
  if (!sfState.cardRevealed) return
  stopCardTimer()
  sfState.distIdx++
  if (sfState.distIdx < sfState.players.length) return startDistribution()
  sfState.cardRevealed = false
  // Takes the last player's card off the page. draw() can't do it here: distIdx is now past the
  // end of the list, where there is no player.
  byId('cardText').replaceChildren()
  setText(byId('firstAskerName'), sfState.players[sfState.firstAskerIdx]!.name.toUpperCase())
  goScreen('readyScreen')
}

byId('tapCard').addEventListener('click', revealCard)
byId('memorizedBtn').addEventListener('click', confirmCardSeen)
inEveryLanguage(() => isShown('distScreen') && draw())
