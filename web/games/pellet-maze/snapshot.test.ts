/*
 * Runs a host's game beside a guest's copy and checks that snapshots keep them alike. The host
 * plays real frames; its state goes through JSON, as it would between two pages, into `applySnap`,
 * which updates tiles, scores and lives at once, while `netLerp` moves players and ghosts to the
 * places told.
 */
import { expect, test } from 'vitest'
import { mulberry32 } from '../kit/random.ts'
import { steer } from './bot.ts'
import { frame } from './flow.ts'
import { makeGame, resetRun } from './game.ts'
import { applySnap, lerpWrap, type Mirror, netLerp, takeSnapshot, tileIndex } from './snapshot.ts'

const sent = <T>(value: T): T => JSON.parse(JSON.stringify(value))

function twoPages() {
  const eaten: number[] = []
  const host = makeGame({ ate: (_, tile) => eaten.push(tileIndex(tile)) }, mulberry32(3))
  const guest = makeGame()
  host.duel = { names: ['', 'Ben'] }
  guest.duel = { names: ['Ana', ''] }
  guest.localIdx = 1
  for (const game of [host, guest]) resetRun(game)
  return { host, guest, eaten, mirror: { seq: 0 } as Mirror }
}

test('the guest sees what the host plays, also after a lost snapshot', () => {
  const { host, guest, eaten, mirror } = twoPages()
  const all: number[] = []
  let seq = 0
  for (let n = 0; n < 3000; n++) {
    frame(host, 1 / 60)
    if (n % 20 === 0)
      for (const player of host.players)
        player.queuedDir = steer(
          host.grid,
          player,
          host.fright ? [] : host.ghosts.filter(g => g.state === 'out'),
        )
    if (n % 5) continue
    all.push(...eaten)
    // Tiles go out once as they are eaten, and every 25th snapshot repeats all of them. As every
    // seventh is dropped below, only that repetition brings back the tiles it carried.
    const told = sent(takeSnapshot(host, ++seq, seq % 25 ? eaten.splice(0) : all))
    if (seq % 7) applySnap(guest, mirror, told, n * 17)
  }
  const told = sent(takeSnapshot(host, ++seq, all))
  applySnap(guest, mirror, told, 60_000)
  // Told twice, the previous and the next places are equal, so `netLerp` ends where the host
  // stands.
  applySnap(guest, mirror, told, 60_080)
  netLerp(guest, mirror, 60_200)
  expect(all.length).toBeGreaterThan(60)
  expect(guest.grid).toEqual(host.grid)
  expect(guest.pelletsLeft).toBe(host.pelletsLeft)
  for (const [n, { score, lives, r }] of host.players.entries()) {
    expect(guest.players[n]).toMatchObject({ score, lives })
    expect(guest.players[n]!.r).toBeCloseTo(r, 1)
  }
  expect(guest.ghosts.map(ghost => ghost.state)).toEqual(host.ghosts.map(ghost => ghost.state))
})

test('a host that began anew has a full maze again', () => {
  const { host, guest, mirror } = twoPages()
  applySnap(guest, mirror, sent(takeSnapshot(host, 40, [18, 19])), 0)
  expect(guest.pelletsLeft).toBe(159)
  // The number falls from 40 to 1, so the maze is refilled to 161 before tile 18 is taken again,
  // which leaves 160.
  applySnap(guest, mirror, sent(takeSnapshot(host, 1, [18])), 80)
  expect(guest.pelletsLeft).toBe(160)
})

test('nothing that comes from the other page can break this one', () => {
  const { host, guest, mirror } = twoPages()
  const good = takeSnapshot(host, 1, [])
  const wild = [-1, 1e9, 10.5, 'x', null, {}, [], '1e400', undefined]
  for (const bad of wild) {
    applySnap(guest, mirror, bad as never, 0)
    // One field at a time is spoilt, so the others still lead the code past its first check.
    for (const key of ['players', 'ghosts', 'eaten', 'treat', 'fright', 'seq'])
      applySnap(guest, mirror, sent({ ...good, [key]: bad }), 0)
    const player = Object.fromEntries(Object.keys(good.players[0]!).map(key => [key, bad]))
    applySnap(guest, mirror, sent({ ...good, players: [player, player], ghosts: [player], eaten: [bad] }), 0)
    // Places reach the players only here; `applySnap` merely stores them in the mirror.
    netLerp(guest, mirror, 40)
    for (const { r, c, lives, score } of guest.players) {
      expect(r).toBeGreaterThanOrEqual(0)
      expect(r).toBeLessThan(23)
      expect(c).toBeGreaterThanOrEqual(0)
      expect(c).toBeLessThan(17)
      expect([0, 1, 2, 3, 9]).toContain(lives)
      expect(Number.isFinite(score)).toBe(true)
    }
  }
})

test.each([
  [3, 4, 0.5, 3.5],
  [16.3, -0.3, 0.5, 16.5],
  [16.4, 0.4, 0.75, 0.15],
  [0.2, 16.4, 0.5, 16.8],
])('from column %d to %d it is never far', (from, to, share, between) => {
  // From 16.3 to -0.3 the end is read as 16.7, so halfway is 16.5 and nobody crosses the whole
  // maze.
  expect(lerpWrap(from, to, share)).toBeCloseTo(between)
})
