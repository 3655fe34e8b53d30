/*
 * Sets up the group game: who plays, how long a round and a card last, and the deal itself. The
 * values live in sfState; the buttons change them, and the matching part of the page is then drawn
 * from them. A successful deal leads on to the distribution, a failed one opens a sheet instead.
 */
import { element, icon } from '#web/frame/dom.ts'
import { byId, setText } from '../kit/dom.ts'
import { clamp } from '../kit/numbers.ts'
import { pulse } from '../kit/pulse.ts'
import { sheet } from '../kit/sheet.ts'
import { deal, MOST_PLAYERS, type Player, seat } from './group.ts'
import { startDistribution } from './hand-out.ts'
import { sfxBlip } from './sound.ts'
import { sfState } from './state.ts'
import { inEveryLanguage, LOCATIONS, T } from './texts.ts'

const FOCUS_MS = 100
const NAME_LENGTH = 14

const needPlayers = sheet('needPlayersModal')

function playerRow(player: Player, n: number) {
  const name = element('input')
  Object.assign(name, {
    value: player.name,
    maxLength: NAME_LENGTH,
    autocomplete: 'off',
    enterKeyHint: 'next',
  })
  name.placeholder = name.ariaLabel = T('agentNameTmpl', { n: n + 1 })
  name.addEventListener('input', () => {
    // Goes straight into the player object without a redraw, which would replace the input and
    // take the focus from whoever is typing.
    player.name = name.value.trim()
  })
  const remove = element('button', 'remove', icon('close'), element('span', 'unseen', `✕ ${seat(n)}`))
  remove.type = 'button'
  // The last row has to stay; removePlayer checks the same once more.
  remove.disabled = sfState.players.length === 1
  remove.addEventListener('click', () => removePlayer(player))
  return element('li', '', element('span', 'seat', seat(n)), name, remove)
}

function renderPlayers() {
  byId('playersList').replaceChildren(...sfState.players.map(playerRow))
  byId<HTMLButtonElement>('addPlayerBtn').disabled = sfState.players.length >= MOST_PLAYERS
}

function addPlayer() {
  if (sfState.players.length >= MOST_PLAYERS) return
  // The random part keeps two ids apart that are made in the same millisecond.
  sfState.players.push({ id: `p${Date.now()}${Math.random()}`, name: '' })
  renderPlayers()
  sfxBlip(900, 0.08)
  pulse('light')
  // The input is looked up only when the time is up, because another redraw may have replaced the
  // rows by then.
  setTimeout(() => byId('playersList').querySelector<HTMLElement>('li:last-child input')?.focus(), FOCUS_MS)
}

function removePlayer(player: Player) {
  if (sfState.players.length === 1) return
  // Compares the objects and not the names, since several rows may have the same name or none.
  sfState.players = sfState.players.filter(other => other !== player)
  renderPlayers()
  sfxBlip(400, 0.08)
}

function showSettings() {
  setText(byId('roundTimeVal'), T('minTmpl', { n: sfState.roundMinutes }))
  setText(byId('cardTimeVal'), T('secTmpl', { n: sfState.cardTimeSec }))
}
function adjust(change: () => void) {
  change()
  showSettings()
  sfxBlip(700, 0.06)
}
const adjustRoundTime = (step: number) =>
  adjust(() => {
    // Held between 3 and 12 minutes: at 12, a step of 1 leaves 12.
    sfState.roundMinutes = clamp(sfState.roundMinutes + step, 3, 12)
  })
const adjustCardTime = (step: number) =>
  adjust(() => {
    // Held between 4 and 20 seconds: from 5, a step of -2 gives 4.
    sfState.cardTimeSec = clamp(sfState.cardTimeSec + step, 4, 20)
  })

/** Deals to the squad: those who have a name. */
export function startGame() {
  if (!deal(sfState, LOCATIONS)) return needPlayers.open()
  // Rows without a name are gone when the squad comes back here.
  renderPlayers()
  pulse('medium')
  startDistribution()
}

byId('addPlayerBtn').addEventListener('click', addPlayer)
byId('dealBtn').addEventListener('click', startGame)
byId('needPlayersOk').addEventListener('click', needPlayers.close)
// The markup sets how far a press goes: the step is read from the button's attribute, which is
// text and needs Number.
for (const button of document.querySelectorAll<HTMLElement>('[data-round-time]'))
  button.addEventListener('click', () => adjustRoundTime(Number(button.dataset.roundTime)))
for (const button of document.querySelectorAll<HTMLElement>('[data-card-time]'))
  button.addEventListener('click', () => adjustCardTime(Number(button.dataset.cardTime)))
// Draws without asking which screen is shown, so the squad is already in the new language when
// somebody comes back to it.
inEveryLanguage(() => {
  renderPlayers()
  showSettings()
  setText(byId('needPlayersText'), T('needPlayers'))
})
