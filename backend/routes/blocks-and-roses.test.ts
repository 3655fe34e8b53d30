// @vitest-environment node
import { expect, test } from 'vitest'
import { newBackend } from '../testing.ts'

test('a block parts two people in both directions until it is taken back', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const [ana, ben] = [await tokenOf('ana'), await tokenOf('ben')]
  const idOf = (nickname: string) => backend.world.find({ nickname })!.profile_secure_id
  // Tells whether one person's search turns up the other, with an age range wide enough not to
  // decide the result.
  const finds = async (as: string, id: string) => {
    const ask_ = { min_age: 18, max_age: 80 }
    const { users } = (await ask('POST', '/api/search/', ask_, { as })).body
    return users.some((user: { profile_secure_id: string }) => user.profile_secure_id === id)
  }
  const likes = (as: string, target_profile_secure_id: string) =>
    ask('POST', '/api/search/interaction', { target_profile_secure_id, interaction_type: 'like' }, { as })
  // Both find each other at first, so the later misses are the block's doing.
  expect([await finds(ana, idOf('ben')), await finds(ben, idOf('ana'))]).toEqual([true, true])

  const games = '/api/games/findme'
  // Always invites Ana, whoever asks.
  const plays = (as: string) =>
    ask('POST', `${games}/invite`, { invited_profile_secure_id: idOf('ana'), game_name: 'lines' }, { as })
  const challenges = async () =>
    (await ask('GET', `${games}/invites/pending`, undefined, { as: ana })).body.invites
  const looksForGame = async (as: string) =>
    (await ask('POST', `${games}/quick-match/enqueue`, { game_ids: ['lines'] }, { as })).body.status
  // Sent before the block, so the test has an open challenge to try afterwards. Its id is kept
  // because the list no longer shows it then.
  await plays(ben)
  const [challenge] = (await challenges()).filter((row: { from: string }) => row.from === 'Ben')

  const body = { profile_secure_id: idOf('ben'), reason: 'Other' }
  expect((await ask('POST', '/api/block', body, { as: ana })).status).toBe(200)
  expect([await finds(ana, idOf('ben')), await finds(ben, idOf('ana'))]).toEqual([false, false])
  const seen = await ask('GET', `/api/profile/public/${idOf('ana')}`, undefined, { as: ben })
  // Ben gets 404 for Ana's profile and for a like, the answer for somebody who doesn't exist.
  expect([seen.status, (await likes(ben, idOf('ana'))).status]).toEqual([404, 404])
  const taken = await ask('POST', `${games}/invites/${challenge.id}/accept`, {}, { as: ana })
  // A new challenge, accepting the old one and listing it all fail, although the old one was sent
  // while it was still allowed.
  expect([(await plays(ben)).status, taken.status, await challenges()]).toEqual([
    404,
    404,
    expect.not.arrayContaining([expect.objectContaining({ from: 'Ben' })]),
  ])
  // Both wait for the same game, yet neither is matched with the other.
  expect([await looksForGame(ana), await looksForGame(ben)]).toEqual(['searching', 'searching'])

  expect((await ask('GET', '/api/block', undefined, { as: ana })).body).toMatchObject([{ nickname: 'Ben' }])
  await ask('DELETE', `/api/block/${idOf('ben')}`, undefined, { as: ana })
  // Ben finds Ana again, though it was Ana who took the block back.
  expect(await finds(ben, idOf('ana'))).toBe(true)
})

test('roses cost ten coins each, every tenth none, and are refused without enough of them', async () => {
  const { backend, ask, tokenOf } = await newBackend()
  const as = await tokenOf('ana')
  const { profile_secure_id } = backend.world.find({ nickname: 'ben' })!
  const send = (quantity: number, tip_coins: number) =>
    ask('POST', '/api/roses', { recipient_profile_secure_id: profile_secure_id, quantity, tip_coins }, { as })
  const coins = () => backend.world.find({ nickname: 'ana' })!.wallet.balance_cents
  const before = coins()
  expect((await send(20, 7)).status).toBe(200)
  // Of 20 roses, two are free, so 18 are paid: 18 × 10 = 180 coins, plus the tip of 7.
  expect(before - coins()).toBe(187)
  const seen = await ask('GET', `/api/profile/public/${profile_secure_id}`, undefined, { as })
  expect(seen.body).toMatchObject({ gifts_received_count: 20, is_rose_king: true })
  // A tip of 101 is refused as invalid, while 5000 roses, 4500 of them paid, fail for want of
  // coins.
  expect((await send(1, 101)).status).toBe(422)
  expect((await send(5000, 0)).status).toBe(400)
  // Still 187: neither refused order took anything.
  expect(before - coins()).toBe(187)
})

test('the week’s ranking is open to everybody, and leaves out who wants to be left out', async () => {
  const { ask, tokenOf } = await newBackend()
  const as = await tokenOf('cleo')
  const page = async (n: number, who?: string) =>
    (await ask('GET', `/api/roses/leaderboard?page=${n}&limit=20`, undefined, { as: who })).body
  // Asked without a token, so this is what a visitor sees.
  const [first, second] = [await page(1), await page(2)]
  expect(first.leaderboard[0]).toMatchObject({
    rank: 1,
    display_name: 'Cleo',
    rose_count: 12,
    is_rose_king: true,
  })
  // Ranks run on across pages: after 20 rows, the second page begins at 21.
  expect([first.leaderboard.length, second.leaderboard[0].rank]).toEqual([20, 21])
  // Settings come only with a signed-in request, as the later page shows.
  expect(first.my_settings).toBeUndefined()

  const change = { show_on_leaderboard: false }
  // Reading the ranking is open, but changing one's own place in it needs a session.
  expect((await ask('PATCH', '/api/roses/leaderboard/privacy', change)).status).toBe(401)
  await ask('PATCH', '/api/roses/leaderboard/privacy', change, { as })
  const now = await page(1, as)
  expect([now.total, now.my_settings]).toEqual([first.total - 1, change])
  // The ranks close up, so somebody else is now first, but being first by hiding Cleo doesn't
  // bring the title along.
  expect(now.leaderboard[0]).toMatchObject({ rank: 1, is_rose_king: false })
})
