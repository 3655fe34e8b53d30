/*
 * Mounts the live session page against a made-up backend, socket and clock, and checks what is
 * shown and what is sent. Replies come from a table by path, which a test fills before the page
 * asks. Events from the server are played with connection.arrive, and whatever the page emits
 * lands in connection.sent. The tests await flushPromises before they look, because replies and
 * redraws come in later microtasks.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { GlobalSocketManagerModule } from '#core/globals/realtime.ts'
import { UNSEEN } from '#core/page/deaf-at-first.ts'
import { holdWay } from '#core/page/own-way.ts'
import { FakeConnection } from '#web/realtime/fake-connection.ts'
import '#web/live/live-client.ts'
import LiveSessionPage from './LiveSessionPage.vue'

/**
 * The host is amira while the signed-in person is ana, so the page is a guest's unless a test
 * changes one of them.
 */
const SESSION = {
  live_session_id: 42,
  title: 'Cello',
  host_nickname: 'Amira',
  host_profile_secure_id: 'amira',
  goal_title: 'Encore',
  goal_coin_target: 100,
  current_coin_count: 10,
  vip_request_coins: 500,
}

/** What the backend gives: JSON, a status with a detail, or an error for a lost connection. */
let backend: Record<string, unknown>
/**
 * Requests and navigations share this list, so their order can be checked together.
 */
let asked: string[]
let toasts: string[]
let connection: FakeConnection & { sent: [event: string, payload: Record<string, unknown>][] }
let page: ReturnType<typeof mount>

/**
 * Looks a reply up by what follows the session's id: a path ending in /42/summary becomes
 * "/summary", one ending in /42 becomes "/". A function is called with the body, which lets a test
 * hold the reply back or raise an event before it. The answer is cloned, so that the page can't
 * change SESSION for the tests after it.
 */
async function request(method: string, path: string, body?: unknown) {
  const name = path.replace(/^.*\/42/, '') || '/'
  asked.push(`${method} ${name}`)
  const given = backend[name]
  const answer = typeof given === 'function' ? await given(body) : given
  if (answer instanceof Error) throw answer
  return structuredClone(answer)
}
/**
 * A status marks an answer of the backend; an error without one stands for a connection that was
 * lost.
 */
const refusal = (status: number, detail = '') => Object.assign(new Error(), { status, detail })

// Everything a test may change is made anew here, and the clock is faked before a page can start a
// timer.
beforeEach(() => {
  vi.useFakeTimers()
  asked = []
  toasts = []
  backend = { '/': SESSION }
  connection = Object.assign(new FakeConnection(), {
    sent: [] as never[],
    // Emitted events are only written down; no answer comes unless the test plays one.
    emit(event: string, payload: never) {
      connection.sent.push([event, payload])
    },
  })
  connection.connected = true
  const say = (text: string) => toasts.push(text)
  // All three ways to show a toast fill one list, and the kind of toast is dropped: tests compare
  // texts only.
  vi.stubGlobal('ToastUtils', { show: say, showOnce: say, showToast: say })
  vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => ({ profile_secure_id: 'ana' }) })
  vi.stubGlobal('ApiUtils', {
    // Gift paths go through the stubbed fetch, so reads of the purse and the catalog don't turn up
    // in the asked list.
    get: async (path: string) =>
      path.startsWith('/api/gifts/') ? (await fetch(path)).json() : request('GET', path),
    post: (path: string, body: unknown) => request('POST', path, body),
  })
  vi.stubGlobal('GlobalSocketManager', { socket: connection } as Partial<GlobalSocketManagerModule>)
  vi.stubGlobal('NavigationUtils', { navigateTo: (to: string) => asked.push(`to ${to}`) })
  // The wallet.
  vi.stubGlobal('fetch', async () => Response.json({ balance_cents: 1000, points_balance: 0 }))
  window.history.replaceState(null, '', '/live/session?id=42')
})
afterEach(() => {
  page.unmount()
  vi.useRealTimers()
})

/**
 * The address is set before mounting, because the page takes the session's id and the key of a
 * private link from it.
 */
async function open(query = '?id=42') {
  window.history.replaceState(null, '', `/live/session${query}`)
  holdWay()
  page = mount(LiveSessionPage, { attachTo: document.body })
  await flushPromises()
  return page
}
/**
 * The id of the first element in main tells which state the page is in.
 */
const shown = () => page.find('main > *').attributes('id')
const chat = () => page.findAll('.chat-msg').map(line => line.text())
/**
 * Returns the msg_id of whatever was emitted last, so it belongs to this text only if the line
 * really went out.
 */
async function say(text: string) {
  const field = page.find('#chat-input')
  await field.setValue(text)
  await field.trigger('keydown', { key: 'Enter' })
  return connection.sent.at(-1)?.[1].msg_id
}

// The second join comes with a second read of the session, as things may have changed during the
// break. After the unmount the count stays at three: two joins and one leave.
it('joins once it listens, again after a break, and leaves with the page', async () => {
  await open()
  expect(connection.sent).toEqual([['live:join', { session_id: '42' }]])
  connection.arrive('disconnect')
  connection.arrive('connect')
  await flushPromises()
  expect(connection.sent).toHaveLength(2)
  expect(asked.filter(one => one === 'GET /')).toHaveLength(2)
  page.unmount()
  expect(connection.sent.at(-1)![0]).toBe('live:leave')
  connection.arrive('connect')
  expect(connection.sent).toHaveLength(3)
})

it('tells of a break', async () => {
  await open()
  expect(page.find('.marks').text()).toContain('LIVE')
  // The record changes before the event arrives, so that a page which reads it again finds the new
  // status.
  backend['/'] = { ...SESSION, status: 'paused' }
  connection.arrive('live:session_paused', { session_id: 42 })
  await flushPromises()
  expect(page.find('.marks').text()).toContain('On a break')
})

it('keeps a host’s stream alive while their page is connected', async () => {
  backend['/'] = { ...SESSION, host_profile_secure_id: 'ana' }
  await open()
  const beats = () => connection.sent.filter(([event]) => event === 'live:host_heartbeat').length
  const after = [beats()]
  const wait = async () => {
    await vi.advanceTimersByTimeAsync(60_000)
    after.push(beats())
  }
  await wait()
  connection.connected = false
  connection.arrive('disconnect')
  await wait()
  connection.connected = true
  connection.arrive('connect')
  await flushPromises()
  after.push(beats())
  // One beat at the start, two within the first minute, none while disconnected, and one at once
  // on the return.
  expect(after).toEqual([1, 3, 3, 4])
})

it('draws its own lines once, and no other room’s', async () => {
  await open()
  const msg_id = await say(' Hello ')
  // The echo bears the msg_id of the line already drawn, so it must not add another. The line from
  // room 7 is dropped, and markup appears as plain text.
  connection.arrive('live:chat_message', { session_id: 42, msg_id, text: 'Hello', profile_secure_id: 'ana' })
  connection.arrive('live:chat_message', { session_id: 7, text: 'Elsewhere' })
  connection.arrive('live:chat_message', { session_id: 42, text: '<b>Hi</b>' })
  await flushPromises()
  expect(chat()).toEqual(['You Hello', 'Anonymous <b>Hi</b>'])
  // Half a word of an input method is no line.
  await page.find('#chat-input').setValue('こん')
  await page.find('#chat-input').trigger('keydown', { key: 'Enter', isComposing: true })
  connection.arrive('disconnect')
  await say('Later?')
  expect((page.find('#chat-input').element as HTMLInputElement).value).toBe('Later?')
  // Only "Hello" went out: neither the unfinished word nor the line typed while disconnected was
  // emitted.
  expect(connection.sent.filter(([event]) => event === 'live:chat_message')).toHaveLength(1)
})

it('says why somebody may not come in, until they may', async () => {
  await open()
  connection.arrive('live:join_ack', {
    session_id: 42,
    status: 'rejected',
    error: 'Amira is away for a moment.',
  })
  await flushPromises()
  expect(page.find('#chat-panel').text()).toContain('Amira is away for a moment.')
  // The string 'true' is not the boolean, so the guest is let in without the indicator.
  connection.arrive('live:join_ack', { session_id: 42, status: 'joined', verified_guest: 'true' })
  await flushPromises()
  expect([page.find('#chat-input').exists(), page.find('#verified-guest-indicator').exists()]).toEqual([
    true,
    false,
  ])
})

// Walks one gift through choosing, a tap without connection, a double tap, a refusal and a repeat
// that succeeds.
it('sends a gift once, now or never', async () => {
  await open()
  // A purse of 2000 covers the gift with or without its tip, so the later refusal can only come
  // from the room's answer.
  vi.stubGlobal('fetch', async (address: string) =>
    Response.json(
      address.endsWith('catalog')
        ? [{ id: 5, name: 'Kite', emoji: '🪁', price_cents: 1200 }]
        : { balance_cents: 2000 },
    ),
  )
  await page.find('#toggleGiftPanel').trigger('click')
  await flushPromises()
  const before = connection.sent.length
  const gift = () => page.find('#giftPanel > button')
  await page.find('#giftPanel li button').trigger('click')
  // Choosing a gift emits nothing yet; it only brings up the button that names the price.
  expect([gift().text(), connection.sent.length]).toEqual(['Send Kite · 1,200 credits', before])
  // What pays takes no tap as soon as it appears.
  await vi.advanceTimersByTimeAsync(UNSEEN)
  connection.arrive('disconnect')
  await gift().trigger('click')
  connection.arrive('connect')
  // The second tap falls while the first gift still waits for its answer, and must not send
  // another.
  for (const _ of [1, 2]) await gift().trigger('click')
  await flushPromises()
  const sent = connection.sent.filter(([event]) => event === 'live:send_gift')
  // The page makes up the client_id, so it is read from what was sent; everything else is compared
  // exactly.
  const { client_id } = sent[0]![1]
  expect(sent).toEqual([['live:send_gift', { session_id: '42', item_id: 5, tip_coins: 10, client_id }]])
  connection.arrive('live:gift_error', {
    session_id: 42,
    client_id,
    reason: 'insufficient_balance',
    message: 'No',
  })
  await flushPromises()
  // The refusal is told in the page's own words: the server's "No" appears nowhere.
  expect(toasts).toEqual([
    'Gifts need a live connection.',
    'Not enough coins for this gift — top up your wallet to send it.',
  ])
  // The gift is still chosen after a refusal, so one tap is enough to try again.
  await gift().trigger('click')
  await flushPromises()
  // The id is taken from the latest emit, as the answer must match this attempt and not the
  // refused one.
  connection.arrive('live:gift_sent_ack', { session_id: 42, client_id: connection.sent.at(-1)![1].client_id })
  await flushPromises()
  expect(page.find('#giftPanel').exists()).toBe(false)
})

it('keeps what a goal has reached, unless a new one begins', async () => {
  await open()
  const bar = () => [page.find('#goalProgress').text(), page.find('.goal-reached').exists()]
  expect(bar()).toEqual(['10 / 100 (10%)', false])
  const goal = { session_id: 42, goal_title: 'Encore', goal_coin_target: 100 }
  // The session is being read while somebody gives.
  let answer = (_: unknown) => {}
  // The reply is held back until the test calls answer, so that an event can overtake it.
  backend['/'] = () => new Promise(resolve => (answer = resolve))
  connection.arrive('connect')
  // These milliseconds put the read clearly before the event. The goal ignores a record asked for
  // earlier than the room's last word, so the 10 coins in SESSION can't undo the 150.
  await vi.advanceTimersByTimeAsync(5)
  connection.arrive('live:goal_progress', {
    ...goal,
    current_coin_count: 150,
    goal_reached: true,
    animation_type: 'diamond',
  })
  answer(SESSION)
  await flushPromises()
  // The count may go past the target, but the percentage stops at 100.
  expect(bar()).toEqual(['150 / 100 (100%)', true])
  expect(document.querySelectorAll('#giftShowerOverlay .particle')).toHaveLength(30)
  // A newly set goal is taken as it is, even though its count is lower than the one shown.
  connection.arrive('live:goal_set', { ...goal, current_coin_count: 0 })
  await flushPromises()
  expect(bar()).toEqual(['0 / 100 (0%)', false])
})

const pressVip = async (text: string) => {
  await page.find('#vip-request-section textarea').setValue(text)
  await page.find('#vip-request-section form').trigger('submit')
  await flushPromises()
}
const isPending = () => page.find('#vip-pending-notice').exists()

it('follows a request, also when its answer overtakes the reply', async () => {
  await open()
  // The dismissal arrives before the page has learned the request's id from the reply. It has to
  // be kept until then, or the notice would stay for good.
  backend['/vip-requests'] = () => {
    connection.arrive('live:vip_request_dismissed', { spotlight_request_id: 1 })
    return { spotlight_request_id: 1 }
  }
  await pressVip('Play')
  const refunded = 'Your request was dismissed — coins refunded.'
  // Taking the toasts out empties the list, so the next check sees only newer ones.
  expect([isPending(), toasts.splice(0)]).toEqual([false, [refunded]])
  backend['/vip-requests'] = { spotlight_request_id: 2 }
  await pressVip('Play')
  backend['/vip-requests'] = { spotlight_request_id: 3 }
  await pressVip('Sing')
  // Request 9 was never made here and 2 was, but 3 is the latest: one refund is told, and the
  // notice stays for 3.
  connection.arrive('live:vip_request_dismissed', { spotlight_request_id: 9 })
  connection.arrive('live:vip_request_dismissed', { spotlight_request_id: 2 })
  await flushPromises()
  expect([isPending(), toasts]).toEqual([true, [refunded]])
  connection.arrive('live:vip_request_accepted', { content: 'Sing', spotlight_request_id: 3 })
  await flushPromises()
  expect(isPending()).toBe(false)
})

// Opens the page three times: to write the request, while its reply is still out, and after the
// reply has come.
it('remembers a request that was paid after its writer had gone elsewhere', async () => {
  await open()
  let answer = (_: unknown) => {}
  backend['/vip-requests'] = () => new Promise(resolve => (answer = resolve))
  await pressVip('Play')
  // No notice appears while this page waits for the reply. A page opened later can't know how the
  // request went and treats it as pending.
  expect(isPending()).toBe(false)
  page.unmount()
  // After a reload, nobody hears the reply any more.
  await open()
  expect(isPending()).toBe(true)
  page.unmount()
  // The reply comes when no page is mounted. Its id must be kept all the same, or the dismissal of
  // request 4 would find nothing to match.
  answer({ spotlight_request_id: 4 })
  await flushPromises()
  await open()
  expect(isPending()).toBe(true)
  connection.arrive('live:vip_request_dismissed', { spotlight_request_id: 4 })
  await flushPromises()
  expect([isPending(), toasts]).toEqual([false, ['Your request was dismissed — coins refunded.']])
})

it('keeps the text of a request that was refused', async () => {
  await open()
  backend['/vip-requests'] = refusal(422, 'One to 200 characters, please.')
  await pressVip('Play')
  backend['/vip-requests'] = Object.assign(new Error('You are offline.'), { isOffline: true })
  await pressVip('Play')
  // The backend's detail is shown as it is, while the offline error gets the general text instead
  // of its own message.
  expect(toasts).toEqual(['One to 200 characters, please.', 'Request failed'])
  expect((page.find('#vip-request-section textarea').element as HTMLTextAreaElement).value).toBe('Play')
})

it('leaves a stream that is over, but not one that only this page has lost', async () => {
  await open()
  connection.arrive('disconnect')
  await flushPromises()
  expect(page.find('.visible').text()).toBe('Reconnecting…')
  // Well over a minute without a connection in all, and the page still shows the session: only the
  // server's word ends it.
  await vi.advanceTimersByTimeAsync(16_000)
  expect(shown()).toBe('session-state')
  await vi.advanceTimersByTimeAsync(60_000)
  connection.arrive('connect')
  await flushPromises()
  expect(page.find('.visible').exists()).toBe(false)
  connection.arrive('live:session_ended', { session_id: 42 })
  await flushPromises()
  expect(asked.at(-1)).toBe('to live')
  // The notice is left in session storage because the page that would show it is being left.
  expect(sessionStorage.getItem('lu_notice')).toContain('Stream ended')
})

it('shows hosts their numbers at the end, and nothing that costs before', async () => {
  vi.stubGlobal('ProfileCache', { ensureAuthenticated: async () => ({ profile_secure_id: 'amira' }) })
  // 3725 seconds are 62 whole minutes, which gives "1h 2m"; the five seconds left over are
  // dropped.
  backend['/summary'] = { duration_seconds: 3725 }
  await open()
  expect([page.find('#toggleGiftPanel').exists(), page.find('#vip-request-section').exists()]).toEqual([
    false,
    false,
  ])
  connection.arrive('live:session_ended', { session_id: 42 })
  await flushPromises()
  expect([shown(), page.find('h1').text(), page.find('#summary-duration').text()]).toEqual([
    'ended-state',
    'Your stream has ended',
    '1h 2m',
  ])
})

// Each row gives the address, the replies laid over the usual ones, the state to expect and the
// exact requests in order. An id that isn't a number asks for nothing. A 404 means the session is
// over, while a 500 or a lost answer leads to the error state. A refused key still lets the
// session be read, as the person may be admitted without it.
it.each([
  ['?id=4x', {}, 'ended-state', []],
  ['?id=42', { '/': refusal(404) }, 'ended-state', ['GET /', 'GET /summary']],
  ['?id=42', { '/': refusal(500) }, 'error-state', ['GET /']],
  [
    '?id=42&k=a',
    { '/redeem-link': { status: 'ended' } },
    'ended-state',
    ['POST /redeem-link', 'GET /summary'],
  ],
  [
    '?id=42&k=a',
    { '/redeem-link': refusal(403), '/': refusal(404) },
    'ended-state',
    ['POST /redeem-link', 'GET /'],
  ],
  // A lost answer is no refusal.
  ['?id=42&k=a', { '/redeem-link': new TypeError('Failed to fetch') }, 'error-state', ['POST /redeem-link']],
  ['?id=42&k=a', { '/redeem-link': {} }, 'session-state', ['POST /redeem-link', 'GET /']],
])('%s with %o shows %s', async (query, replies, state, requests) => {
  // The summary is refused unless a row says otherwise, as it is for everybody but the host.
  Object.assign(backend, { '/summary': refusal(403) }, replies)
  await open(query)
  expect([shown(), asked]).toEqual([state, requests])
  // Only the row with a refused key ends on GET / in the ended state, so it alone expects the
  // toast.
  expect(toasts).toEqual(
    requests.at(-1) === 'GET /' && state === 'ended-state'
      ? ['This private link is not valid for your account']
      : [],
  )
})
