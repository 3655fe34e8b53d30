/*
 * Tests the border between the app and the page of a game in its frame: the address, what is put
 * into the page, how canvases are scaled, and the messages in both directions. Pages are parsed
 * from strings, except for the sound bridge, which runs in the test's own document. Messages from
 * a game are sent with `say`, whose origin and source a case can falsify. They reach
 * useGameMessages, set up before each case in an effect scope that is stopped afterwards.
 */
import { beforeEach, expect, it, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { bridgePage, fitCanvases, stylePage } from './embed-page.ts'
import { gameAddress } from './game-address.ts'
import muteBridge from './mute-bridge.js?raw'
import { useGameMessages } from './useGameMessages.ts'

const push = vi.hoisted(() => vi.fn())
vi.mock('vue-router', async original => ({ ...(await original<object>()), useRouter: () => ({ push }) }))
const haptics = vi.hoisted(() => ({ impact: vi.fn(), notification: vi.fn() }))
vi.mock('../../native/haptics.ts', () => ({ useHaptics: () => haptics }))

test('the address of a game’s page carries match and room, whatever is in them', () => {
  const snake = '/games/snake-arena/'
  // Encoding keeps a value within its parameter: the space becomes %20, and an ampersand becomes
  // %26 instead of starting another parameter.
  expect(gameAddress(snake, undefined, 'AB 12')).toBe(`${snake}index.html?embed=1&roomcode=AB%2012`)
  expect(gameAddress(snake, 'a&b')).toBe(`${snake}index.html?embed=1&match=a%26b`)
})

const page = (body = '') =>
  new DOMParser().parseFromString(`<html><head></head><body>${body}</body></html>`, 'text/html')

it('adapts a page once, however often it is told to', () => {
  const game = page()
  // The second round finds all three elements by their ids. It adds none, but rewrites the style's
  // text for the other game.
  for (const id of ['lines', 'add-up']) {
    stylePage(game, id, document.body)
    bridgePage(game)
  }
  expect([...game.head.children].map(({ id }) => id)).toEqual([
    '__lu_embed_style__',
    '__lu_haptic_bridge__',
    '__lu_mute_bridge__',
  ])
  // Laid out with page elements, Add Up scrolls by itself.
  expect(game.head.textContent).toContain('--sat: 0px !important')
  expect(game.head.textContent).not.toContain('#boardsWrap')
})

// On a screen 1024 wide, 1280 gives 1024 / 1280 = 0.8. A width of 1030 gives about 0.994, which is
// not below 0.99, so that canvas is left alone. The last one is larger still, but its own style
// exempts it.
test.each([
  ['larger than the screen', [1280, 800], '', 'scale(0.800)'],
  ['hardly wider', [1030, 600], '', ''],
  ['not shown', [0, 0], '', ''],
  ['filling the screen by itself', [2000, 1600], 'position: fixed; width: 100vw', ''],
])('a canvas that is %s', (_, [width, height], style, expected) => {
  const game = page(`<canvas style="${style}"></canvas>`)
  const canvas = game.querySelector('canvas')!
  // The canvas gets its size from here, since a parsed page is never laid out.
  canvas.getBoundingClientRect = () => ({ width, height }) as DOMRect
  fitCanvases(game)
  expect(canvas.style.transform).toContain(expected)
  // Every string contains the empty one, so the line above proves nothing for the canvases to be
  // left alone. This one does.
  expect(!!canvas.style.transform).toBe(!!expected)
})

// The attribute outweighs the emoji: the second button shows a silent one, yet counts as sounding.
test.each([
  ['drawn, silent', '<button id="muteBtn" data-muted="true"><svg></svg></button>', true],
  ['drawn, sounding', '<button id="sndBtn" data-muted="false">🔇</button>', false],
  ['with an emoji, silent', '<button id="muteBtn"> 🔇 </button>', true],
  ['with another emoji', '<button id="muteBtn">🔊</button>', false],
])('the app’s sound button follows a game’s own: %s', (_, button, muted) => {
  document.body.innerHTML = button
  const own = document.querySelector('button')!
  // Bridges of earlier cases hear it, too, and find it done.
  const pressed = vi.fn(() => {
    own.dataset.muted = String(!muted)
  })
  own.addEventListener('click', pressed)
  const told = vi.spyOn(window.parent, 'postMessage').mockImplementation(() => {})
  new Function(muteBridge)()
  expect(told.mock.lastCall).toEqual([{ type: 'mute-state', muted }, location.origin])
  const ask = (data: object, source: unknown = window.parent) =>
    window.dispatchEvent(
      new MessageEvent('message', { data, origin: location.origin, source: source as Window }),
    )
  // Neither message may press the button: the first asks for the state that it already has, the
  // second doesn't come from the parent window.
  ask({ type: 'mute-toggle', muted })
  ask({ type: 'mute-toggle', muted: !muted }, null)
  expect(pressed).not.toHaveBeenCalled()
  ask({ type: 'mute-toggle', muted: !muted })
  expect(pressed).toHaveBeenCalledOnce()
})

const frame = {} as Window
const muted = vi.fn()
const say = (
  data: unknown,
  { source = frame, origin = location.origin }: { source?: unknown; origin?: string } = {},
) => window.dispatchEvent(new MessageEvent('message', { data, origin, source: source as Window }))
beforeEach(() => {
  for (const each of [push, muted, haptics.impact, haptics.notification]) each.mockReset()
  const scope = effectScope()
  scope.run(() => useGameMessages(() => frame, muted, vi.fn()))
  return () => scope.stop()
})

// Taps count from the last one felt, at 0 ms: 30 is too early, 50 is just enough. The second
// 'light' is therefore the unknown style 'odd', not the tap at 30. The outcome at 35 passes, as
// outcomes aren't held back.
it('feels at most one tap in 50 ms, and every outcome', () => {
  const now = vi.spyOn(performance, 'now')
  for (const [ms, message] of [
    [0, { style: 'heavy' }],
    [30, { style: 'light' }],
    [35, { kind: 'notification', style: 'warning' }],
    [50, { style: 'odd' }],
  ] as const) {
    now.mockReturnValue(ms)
    say({ type: 'haptic', ...message })
  }
  expect(haptics.impact.mock.calls).toEqual([['heavy'], ['light']])
  expect(haptics.notification.mock.calls).toEqual([['warning']])
})

it('goes only where a game may lead, and only for the game that it shows', () => {
  const id = 'ABCDEF0123456789abcdef0123456789'
  const chat = { type: 'navigate', target: 'chat' }
  // Not an id: none at all, 31 characters, 32 with a letter that isn't hexadecimal, and a list
  // that holds a valid one.
  for (const start of [undefined, id.slice(1), `g${id.slice(1)}`, [id]])
    say({ ...chat, profile_secure_id: start })
  say({ type: 'navigate', target: 'settings' })
  say(null)
  say({ ...chat, profile_secure_id: id }, { origin: 'https://elsewhere.example' })
  // Right origin, wrong window: only messages of the frame given to useGameMessages count.
  say({ ...chat, profile_secure_id: id }, { source: window })
  expect(push).not.toHaveBeenCalled()
  say({ ...chat, profile_secure_id: id })
  say({ type: 'navigate', target: 'games' })
  say({ type: 'mute-state', muted: 1 })
  expect(push.mock.calls).toEqual([[{ name: 'messages', query: { start: id } }], [{ name: 'games' }]])
  // The 1 that was sent arrives as a real boolean.
  expect(muted.mock.calls).toEqual([[true]])
})
