/*
 * Keeps the racers' names and the form in which they are edited. Typing writes straight into the
 * state, while adding or removing a racer changes the state first and then builds all rows anew.
 */
import { element } from '#web/frame/dom.ts'
import { byId } from '../kit/dom.ts'
import { sfxAdd, sfxRemove } from './sound.ts'

const MOST = 6
const FOCUS_MS = 100

/** In playing order. */
export const state = { players: [{ name: '' }, { name: '' }] }
/**
 * Looked up once at loading, so the list must be on the page by then.
 */
const list = byId('playersList')

export function updatePlayerName(row: number, text: string) {
  // No new listing here: it would replace the field in which somebody is typing.
  state.players[row]!.name = text.trim()
}

export function listPlayers() {
  const { players } = state
  list.replaceChildren(
    ...players.map(({ name }, row) => {
      const place = `Racer ${row + 1} name`
      const field = element('input')
      Object.assign(field, {
        value: name,
        placeholder: place,
        ariaLabel: place,
        maxLength: 12,
        autocomplete: 'off',
        enterKeyHint: 'done',
      })
      // The handlers remember the row number, which is right only until a row is removed; hence
      // the new listing each time.
      field.addEventListener('input', () => updatePlayerName(row, field.value))
      const away = element('button', '', '✕')
      Object.assign(away, { type: 'button', ariaLabel: `Remove P${row + 1}`, disabled: players.length === 1 })
      away.addEventListener('click', () => removePlayer(row))
      return element('li', '', element('b', '', `P${row + 1}`), field, away)
    }),
  )
  byId<HTMLButtonElement>('addBtn').disabled = players.length >= MOST
}

export function addPlayer() {
  if (state.players.length >= MOST) return
  state.players.push({ name: '' })
  listPlayers()
  sfxAdd()
  setTimeout(() => list.querySelector<HTMLInputElement>('li:last-child input')?.focus(), FOCUS_MS)
}

function removePlayer(row: number) {
  if (state.players.length === 1) return
  // Those below move up, and with them their turn to play.
  state.players.splice(row, 1)
  listPlayers()
  sfxRemove()
}
