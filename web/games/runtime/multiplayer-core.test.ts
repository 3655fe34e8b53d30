/*
 * Checks how a lobby names and colours its players and passes remote input on, how the keyboard
 * feeds a controller's queue, and how a bot keeps to its pause.
 */
import { expect, test, vi } from 'vitest'
import './multiplayer-core.ts'

const core = window.MultiplayerCore!

test('players get their ids, names and colours by their place', () => {
  const lobby = new core.Lobby()
  lobby.addHost('', new core.Controller())
  for (let n = 0; n < 4; n++) lobby.addBot(() => null)
  // Five players are there already, which gives the default name PLAYER 6 and the colour at 5 % 4
  // = 1.
  lobby.addRemote('peer')
  expect(
    lobby.players.map(({ id, name, color, kind }) => [id, name, core.PLAYER_COLORS.indexOf(color), kind]),
  ).toEqual([
    ['host', 'HOST', 0, 'host'],
    ['bot1', 'BOT 1', 1, 'bot'],
    ['bot2', 'BOT 2', 2, 'bot'],
    ['bot3', 'BOT 3', 3, 'bot'],
    ['bot4', 'BOT 4', 0, 'bot'],
    ['peer', 'PLAYER 6', 1, 'remote'],
  ])
  // Input is routed to remote controllers only, so the bot's queue stays empty.
  lobby.routeRemoteInput('bot1', 'up')
  lobby.routeRemoteInput('peer', 'up')
  expect(lobby.players.map(player => player.controller.consume())).toEqual([
    null,
    null,
    null,
    null,
    null,
    'up',
  ])
})

test('keys become actions until the run is over; other keys stay the page’s own', () => {
  const lobby = new core.Lobby()
  const { controller } = lobby.addHost('ME', new core.KeyboardController())
  const press = (key: string) => {
    // The event has to bubble to reach the listener on the window, and be cancelable for
    // `defaultPrevented` to turn true.
    const event = new KeyboardEvent('keydown', { key, cancelable: true, bubbles: true })
    document.body.dispatchEvent(event)
    return event.defaultPrevented
  }
  // The last key is a name that objects inherit; it must not pass for an entry of the key map.
  expect([press('ArrowUp'), press('D'), press('Enter'), press('toString')]).toEqual([
    true,
    true,
    false,
    false,
  ])
  expect([controller.consume(), controller.consume(), controller.consume()]).toEqual(['up', 'right', null])
  lobby.destroy()
  expect(press('ArrowUp')).toBe(false)
  expect(controller.consume()).toBeNull()
})

test('a bot thinks no more often than its pause allows', () => {
  const decide = vi.fn(() => 'left')
  const bot = new core.BotController(decide)
  // With the default pause of 250 ms, the ticks at 1000, 1300, 1600 and 1900 lead to a decision,
  // and those between come too early.
  for (let now = 1000; now < 2000; now += 100) bot.tick({ now })
  expect(decide).toHaveBeenCalledTimes(4)
})
