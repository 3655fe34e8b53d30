/*
 * Plays the overlay against a fake link and checks what the page shows, what goes out and when a
 * game is called back. openPage() loads the module afresh with the link on `window`; a test then
 * speaks as the opponent or the backend through `hear`, as the game through `overlay`, and reads
 * the text of the page or `sent`. The clock is faked, so waits of up to a minute pass at once.
 * Storage outlives openPage(), which lets a test load the page again in mid-run.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UNCLEAR } from '#core/errors/unclear.ts'
import type { MultiplayerOverlayModule } from '#core/globals/games.ts'
import { tabKeys } from '#core/storage/session.ts'
import { readPeer, unknownPeer } from './versus/peer.ts'

let overlay: MultiplayerOverlayModule
let sent: unknown[][]
let hear: Record<string, (event: object) => void>
let link: Record<string, unknown>
const shown = () => document.body.textContent
const row = () => document.querySelector('.mp-strip-row.peer')!.textContent
function connect(isUp: boolean) {
  // Flag and event go together, as in the real link, where a handler may look at either.
  link.isUp = isUp
  hear.connection!(isUp as never)
}
const press = (name: string) =>
  [...document.querySelectorAll('button')].find(button => button.textContent === name)!.click()

/** The overlay of a page that was opened for a match, with a link that a test speaks through. */
async function openPage() {
  // The overlay keeps its match and screens in module variables; without the reset a second import
  // would give the same module, and its start wouldn't run again.
  vi.resetModules()
  document.body.innerHTML = '<main></main>'
  sent = []
  hear = {}
  // Own fields win, and `??` lets isUp: false through. Whatever else is asked for is a function:
  // `send…` records, `on…` registers, and the rest, such as a join, does nothing.
  link = new Proxy({ matchId: 'm1', isUp: true } as Record<string, unknown>, {
    get: (own, name: string) =>
      own[name] ??
      ((first: unknown, ...more: unknown[]) => {
        if (name.startsWith('send')) sent.push([name.slice(4).toLowerCase(), first, ...more])
        if (!name.startsWith('on')) return
        const event = name.replace(/^on(Peer)?/, '').toLowerCase()
        const before = hear[event]
        // Chained, since a real link calls every handler it was given; a plain assignment would
        // silence the earlier ones.
        hear[event] = given => {
          before?.(given)
          ;(first as (event: object) => void)(given)
        }
      }),
  })
  // Has to stand before the import, because the overlay asks for the link as it starts.
  window.MultiplayerLink = { fromUrl: () => link, MultiplayerLink: class {} } as never
  await import('./multiplayer-overlay.ts')
  overlay = window.MultiplayerOverlay!
}

beforeEach(async () => {
  vi.useFakeTimers()
  // No other tab plays.
  vi.stubGlobal('navigator', Object.create(navigator, { locks: { value: undefined } }))
  // A score kept by the test before could otherwise be taken up as a run of this one.
  localStorage.clear()
  history.replaceState(null, '', '/games/line-battle/?match=m1')
  await openPage()
})
afterEach(() => {
  vi.useRealTimers()
  window.ApiUtils = undefined
  history.replaceState(null, '', '/')
})

test('without a match nothing starts and a game plays on its own', async () => {
  history.replaceState(null, '', '/games/line-battle/')
  vi.resetModules()
  document.body.innerHTML = ''
  await import('./multiplayer-overlay.ts')
  const solo = window.MultiplayerOverlay!
  const ready = vi.fn()
  solo.onReady(ready)
  solo.finish(3)
  expect(ready).toHaveBeenCalled()
  expect([solo.isActive(), solo.getLink(), shown()]).toEqual([false, null, ''])
})

test('nobody comes: the player decides every 15 s, and a late opponent is still let in', () => {
  const ready = vi.fn()
  overlay.onReady(ready)
  vi.advanceTimersByTime(15_000)
  press('Keep waiting')
  expect(shown()).toContain('Still holding your match open')
  vi.advanceTimersByTime(15_000)
  press('Start anyway')
  expect(ready).toHaveBeenCalledTimes(1)
  hear.joined!({ display_name: 'Ben' })
  expect(row()).toContain('Ben')
  // The callbacks were taken out of the queue at the first start, so the late arrival begins
  // nothing twice.
  expect(ready).toHaveBeenCalledTimes(1)
})

test('nobody waits for who has declined', () => {
  hear.declined!({ match_id: 'm1' })
  // Past the 15 s at which the choice would come: after a decline only the way back is left.
  vi.advanceTimersByTime(20_000)
  expect(shown()).toContain('Your opponent declined')
  expect([...document.querySelectorAll('.mp-waiting button')].map(way => way.textContent)).toEqual([
    'Back to Games',
  ])
})

test('both start together although messages get lost', () => {
  const begin = vi.fn()
  const readies = () => sent.filter(([kind, action]) => kind === 'input' && action === 'ready_up').length
  overlay.onBothReady(begin)
  overlay.readyUp()
  vi.advanceTimersByTime(4000)
  expect(readies()).toBe(3)
  // One that was sent before the opponent was there has reached nobody.
  hear.joined!({ user_id: 12345 })
  // Without a name the last three digits of the id stand in: 12345 gives P345.
  expect(row()).toContain('P345')
  expect(readies()).toBe(4)
  hear.input!({ action: 'ready_up' })
  hear.input!({ action: 'ready_up' })
  // The answer ends the repeats, and its double doesn't begin the game twice.
  vi.advanceTimersByTime(10_000)
  expect(begin).toHaveBeenCalledTimes(1)
  expect(readies()).toBe(4)
})

test('nobody waits for the word of who has finished already', () => {
  const begin = vi.fn()
  overlay.onBothReady(begin)
  overlay.readyUp()
  hear.joined!({ display_name: 'Ben' })
  hear.finish!({ final_score: 7 })
  expect(begin).toHaveBeenCalledTimes(1)
})

test('an opponent who stays away loses their place after 25 s, one who shows a sign of life does not', () => {
  hear.joined!({ display_name: 'Ben' })
  overlay.update(3)
  hear.disconnected!({ reason: 'timeout' })
  expect(row()).toContain('RECONNECTING…')
  // One second short of the 25. The ping stops the countdown; else the win would come 1 s into the
  // next 30.
  vi.advanceTimersByTime(24_000)
  hear.ping!({})
  expect(row()).toContain('PLAYING')
  vi.advanceTimersByTime(30_000)
  expect(shown()).not.toContain('YOU WIN!')
  hear.disconnected!({})
  vi.advanceTimersByTime(25_000)
  expect(shown()).toContain('YOU WIN!')
  expect(shown()).toContain('Opponent disconnected')
  // The game ends its run at the same moment.
  overlay.finish(3)
  expect(shown()).not.toContain('Waiting for')
})

test('who finishes without a connection has not won yet', () => {
  hear.joined!({ display_name: 'Ben' })
  hear.finish!({ final_score: 1 })
  connect(false)
  // 19 against 1 would be a win, but while the line is down the score can't be taken as delivered.
  overlay.finish(19)
  expect(shown()).toContain('You lost connection. Reconnecting…')
  // In capitals YOU is part of a result; the `You` of the message above doesn't match.
  expect(shown()).not.toContain('YOU')
  // Back in time: the backend has both scores.
  hear.ended!({})
  expect(shown()).toContain('YOU WIN!')
})

test('whose line is dead can come back, and win, until the backend gives them up', async () => {
  window.ApiUtils = { get: async () => ({ outcome: 'pending' }) } as never
  hear.joined!({ display_name: 'Ben' })
  overlay.finish(3)
  hear.disconnected!({ reason: 'timeout' })
  // The async variant lets the promise of `get` settle between the timers. 64 s is well past the
  // 25 s that end a match elsewhere, but here the backend still says pending.
  await vi.advanceTimersByTimeAsync(64_000)
  expect(shown()).not.toContain('YOU WIN!')
  hear.finish!({ final_score: 9 })
  expect(shown()).toContain('YOU LOSE')
})

test('the game is told to end its run when the match is over, and its last score counts', async () => {
  hear.joined!({ display_name: 'Ben' })
  overlay.update(3)
  // The callback answers the end of the match with a last score: 4 replaces the 3 of the update,
  // and that is what the result shows.
  overlay.onOver(() => overlay.finish(4))
  hear.left!({})
  hear.ended!({})
  await vi.waitFor(() => expect(shown()).toContain('YOU WIN!'))
  expect(shown()).toContain('You: 4  vs  Ben: –')
})

test('who is away may have finished before, unheard', async () => {
  // The finish of the opponent was never heard here, so the 9 to 3 comes from the backend's answer
  // alone.
  const get = async () => ({ outcome: 'loss', your_score: 3, opponent_score: 9 })
  window.ApiUtils = { get } as never
  hear.joined!({ display_name: 'Ben' })
  hear.disconnected!({ reason: 'timeout' })
  overlay.finish(3)
  hear.ended!({})
  await vi.waitFor(() => expect(shown()).toContain('YOU LOSE'))
})

test('a page that is loaded anew is no second try: the run ends where it was, or goes on', async () => {
  const finishes = () => sent.filter(([kind]) => kind === 'finish').map(([, score]) => score)
  overlay.update(7)
  await openPage()
  // Runs the zero timeout in which start() takes up a kept run.
  vi.advanceTimersByTime(0)
  overlay.update(99)
  expect(finishes()).toEqual([7])
  expect(shown()).toContain('Your score')
  // Also after it has ended.
  await openPage()
  vi.advanceTimersByTime(0)
  // openPage() has emptied `sent`, so this 7 was sent anew by the third page.
  expect(finishes()).toEqual([7])

  localStorage.clear()
  await openPage()
  // State that the game keeps makes the difference: with it the run goes on at 8, and no finish is
  // sent.
  overlay.keep({ left: 20 })
  overlay.update(8)
  await openPage()
  vi.advanceTimersByTime(0)
  expect(overlay.kept()).toEqual({ left: 20 })
  expect(finishes()).toEqual([])
  expect(document.querySelector('.own .mp-score')!.textContent).toBe('8')
})

test('whoever gives a match up has lost it, however far ahead; whoever has finished may go', async () => {
  hear.joined!({ display_name: 'Ben' })
  hear.score!({ score: 120 })
  overlay.finish(115)
  expect(shown()).toContain('Waiting for Ben to finish...')
  hear.left!({})
  expect(shown()).toContain('Unless they come back, you win.')
  hear.joined!({ display_name: 'Ben' })
  expect(shown()).toContain('Waiting for Ben to finish...')
  // The end of a match that both still play is not the opponent's.
  hear.ended!({})
  // Lets pending promises settle, so that a result would show by now if there were one.
  await vi.advanceTimersByTimeAsync(0)
  expect(shown()).not.toContain('YOU')
  hear.left!({})
  hear.ended!({})
  await vi.waitFor(() => expect(shown()).toContain('YOU WIN!'))
  // The 120 was a running score, not a final one, so it is shown as – and doesn't beat 115.
  expect(shown()).toContain('You: 115  vs  Ben: –')
})

test('who has no connection doesn’t win by it', () => {
  hear.joined!({ display_name: 'Ben' })
  hear.disconnected!({})
  connect(false)
  hear.disconnected!({ reason: 'offline' })
  // More than twice the 25 s, but time without a connection of one's own isn't counted against the
  // opponent.
  vi.advanceTimersByTime(60_000)
  expect(shown()).toContain('You lost connection')
  expect(shown()).not.toContain('YOU WIN!')
  connect(true)
  vi.advanceTimersByTime(25_000)
  expect(shown()).toContain('YOU WIN!')
})

test('a final score stands, and the higher one wins', () => {
  hear.joined!({ display_name: 'Ben' })
  // The final score may come as text. '8' is read as 8, and the later 99s change nothing, nor does
  // the own 100: 8 to 8 is a tie.
  hear.finish!({ final_score: '8' })
  hear.score!({ score: 99 })
  hear.finish!({ final_score: 99 })
  overlay.finish(8)
  overlay.finish(100)
  expect(shown()).toContain('TIE!')
  expect(sent.filter(([kind]) => kind === 'finish')).toEqual([['finish', 8, undefined]])
  // The connection was lost and has come back to a match that is over.
  hear.blocked!({ reason: 'match_expired' })
  expect(row()).not.toContain('EXPIRED')
})

test('a finish that nobody heard is told again when the opponent is there', () => {
  const finishes = () => sent.filter(([kind]) => kind === 'finish')
  hear.joined!({ display_name: 'Ben' })
  expect(finishes()).toEqual([])
  overlay.finish(8, { level: 2 })
  hear.joined!({ display_name: 'Ben' })
  expect(finishes()).toEqual(Array(2).fill(['finish', 8, { level: 2 }]))
  // The other side may be there and still not have heard it.
  vi.advanceTimersByTime(4000)
  // One at the finish, one at the second join, two repeats in 4 s.
  expect(finishes()).toHaveLength(4)
  hear.finish!({ final_score: 1 })
  vi.advanceTimersByTime(10_000)
  expect(finishes()).toHaveLength(4)
})

test('what the opponent has reached is told once, although their page repeats it', () => {
  const status = document.querySelector<HTMLElement>('.mp-status')!
  hear.joined!({ display_name: 'Ben' })
  for (let n = 0; n < 3; n++) {
    hear.finish!({ final_score: 7 })
    expect(status.textContent).toBe('Ben finished with 7 — beat it to win!')
    vi.advanceTimersByTime(2000)
  }
  expect(status.hidden).toBe(true)
})

test('a rematch that gets no answer still leads back to the games', async () => {
  window.ApiUtils = { get: () => new Promise(() => {}) } as never
  hear.joined!({ display_name: 'Ben', profile_secure_id: 'a'.repeat(32) })
  hear.finish!({ final_score: 1 })
  overlay.finish(2)
  press('Rematch')
  await vi.advanceTimersByTimeAsync(10_800)
  // It may still arrive. The next page says so.
  expect(sessionStorage.getItem(tabKeys.notice)).toBe(JSON.stringify([UNCLEAR, 'error']))
})

test('what the opponent sends of themselves is shown only after a check', () => {
  const id = 'ABCDEF0123456789abcdef0123456789'
  const avatars = [
    '/photos/1.svg',
    'https://a.b/c.png',
    '//a.b/c.png',
    'javascript:alert(1)',
    'http://a.b',
    7,
  ]
  expect(avatars.map(avatar_url => !!readPeer(unknownPeer, { avatar_url } as object).avatarUrl)).toEqual([
    ...[true, true, false, false, false, false],
  ])
  expect(readPeer(unknownPeer, { profile_secure_id: id }).secureId).toBe(id)
  // Still 32 characters long, but g is no hex digit.
  expect(readPeer(unknownPeer, { profile_secure_id: `${id.slice(1)}g` }).secureId).toBe('')
  expect(readPeer(unknownPeer, { display_name: 'x'.repeat(30) }).name).toHaveLength(24)
  hear.joined!({ display_name: '<img src=x>' })
  hear.score!({ score: {}, meta: { level: 3, lives: 1e9, progress: 0.456 } })
  expect(document.querySelector('.mp-root img')).toBeNull()
  // A billion lives are drawn as five hearts, and a progress of 0.456 becomes 46%.
  expect(document.querySelector('.mp-meta')!.textContent).toBe('Level 3 · ♥♥♥♥♥')
  expect(document.querySelector<HTMLElement>('.mp-fill')!.style.width).toBe('46%')
})
