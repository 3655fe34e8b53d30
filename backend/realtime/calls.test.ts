/*
 * Plays whole calls over real socket connections against a backend started afresh for each test,
 * and compares what each connection hears. `connect` adds a line to `lines`; `send` and `later`
 * clear what was heard, act, wait for everything to arrive and return one text per line. A place
 * in an expected array is thus the order of connecting, and a closed line keeps its place with an
 * empty text. `later` moves the world's clock, so no test waits for real seconds.
 */
import { io, type Socket } from 'socket.io-client'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { catalogOf } from '../service/gifts.ts'
import { newBackend } from '../testing.ts'

interface Line {
  socket: Socket
  /** What this connection was told about calls, in short. */
  heard: string[]
  /**
   * Payload of the latest event noted in `heard`. The next one replaces it, so tests take the
   * `call_id` out while it is still there.
   */
  last: Record<string, unknown>
}
/**
 * Must agree with the ids in the test world; the first test expects 101 as Ana's caller id.
 */
const IDS = { ana: 101, ben: 102, cleo: 103 }
const offer = { type: 'offer', sdp: 'v=0' }

let service: Awaited<ReturnType<typeof newBackend>>
let port: number
let lines: Line[]
/**
 * Holds promises, so several connections of one person share a token. Emptied before each test, as
 * the tokens belong to the old backend.
 */
const tokens = new Map<string, Promise<string>>()

beforeEach(async () => {
  service = await newBackend()
  // Port 0 lets the system choose a free one.
  port = await service.backend.listen(0)
  lines = []
  tokens.clear()
})
afterEach(async () => {
  for (const { socket } of lines) socket.disconnect()
  await service.backend.stop()
})

async function connect(nickname: keyof typeof IDS): Promise<Line> {
  const token = await (tokens.get(nickname) ?? tokens.set(nickname, service.tokenOf(nickname)).get(nickname)!)
  // `forceNew` gives each line a connection of its own, where the client would otherwise reuse one
  // for the same address. Without reconnection a dropped line stays dropped until the test opens
  // another.
  const options = { auth: { token }, transports: ['websocket'], forceNew: true, reconnection: false }
  const line: Line = { socket: io(`http://127.0.0.1:${port}`, options), heard: [], last: {} }
  // Attached before the connection stands, so that events sent right on arrival are heard too.
  line.socket.onAny((event: string, payload) => {
    // Keeps names with `call` or `signal` in them, but not those where `_log` follows `call`.
    if (!/call(?!_log)|signal/.test(event)) return
    line.heard.push(payload.reason ? `${event} ${payload.reason}` : event)
    line.last = payload
  })
  await new Promise<void>((resolve, reject) => {
    line.socket.on('connect', resolve)
    line.socket.on('connect_error', reject)
  })
  lines.push(line)
  return line
}

/** Everything that was sent before has arrived everywhere once each connection has had an answer. */
async function settle() {
  // Two rounds, because handling one line's earlier event may send something to a line that has
  // already answered. The second answer arrives behind it.
  for (const _ of [1, 2])
    for (const { socket } of lines)
      if (socket.connected) await socket.emitWithAck('heartbeat', { timestamp: 0 })
}
/** Sends an event; returns what each connection heard then. */
async function send(from: Line, event: string, payload: object) {
  for (const line of lines) line.heard = []
  from.socket.emit(event, payload)
  await settle()
  // Several events on one line are joined by a comma, as in `call_ended,incoming_call`.
  return lines.map(({ heard }) => heard.join())
}
const call = (from: Line, to: keyof typeof IDS) =>
  send(from, 'initiate_call', { callee_id: IDS[to], call_type: 'video', offer })
async function later(ms: number) {
  for (const line of lines) line.heard = []
  service.backend.world.moveClock(ms)
  await settle()
  return lines.map(({ heard }) => heard.join())
}

test('a call goes on between its two people, and nobody else can hear or touch it', async () => {
  // Ben has two connections. The second gets no name but fills the third place in the arrays
  // below.
  const [ana, ben, , cleo] = [
    await connect('ana'),
    await connect('ben'),
    await connect('ben'),
    await connect('cleo'),
  ]
  expect(await call(ana, 'ben')).toEqual(['call_ringing', 'incoming_call', 'incoming_call', ''])
  expect(ben.last).toMatchObject({ caller_id: 101, caller_name: 'Ana', call_type: 'video', offer })
  const { call_id } = ben.last
  const candidate = { call_id, type: 'ice-candidate', data: { candidate: 'a' } }

  // The caller's candidates come while it rings; the callee says nothing of itself before the answer.
  expect(await send(ana, 'webrtc_signal', candidate)).toEqual(['', 'webrtc_signal', 'webrtc_signal', ''])
  expect(ben.last).toEqual(candidate)
  expect(await send(ben, 'webrtc_signal', candidate)).toEqual(['', '', '', ''])

  // A function, since the same three attempts are made while it rings and again after the answer.
  const stranger = async () => [
    await send(cleo, 'webrtc_signal', { call_id, type: 'offer', data: offer }),
    await send(cleo, 'end_call', { call_id, duration: 0 }),
    await send(cleo, 'answer_call', { call_id, action: 'accept' }),
  ]
  // One row for each attempt. Only the answer brings Cleo a reply, and the people in the call hear
  // nothing of it.
  const unheard = [
    ['', '', '', ''],
    ['', '', '', ''],
    ['', '', '', 'call_ended'],
  ]
  expect(await stranger()).toEqual(unheard)
  expect(await send(ben, 'answer_call', { call_id, action: 'accept' })).toEqual([
    'call_accepted',
    'call_started',
    'call_answered_elsewhere',
    '',
  ])
  expect(await stranger()).toEqual(unheard)
  expect(await call(cleo, 'ben')).toEqual(['', '', '', 'call_rejected busy'])
  expect(await send(ben, 'webrtc_signal', candidate)).toEqual(['webrtc_signal', '', '', ''])
  // The side that hangs up is not told; only the other one hears the end.
  expect(await send(ben, 'end_call', { call_id, duration: 3 })).toEqual(['call_ended', '', '', ''])
  expect(await send(ana, 'webrtc_signal', candidate)).toEqual(['', '', '', ''])
})

test('a phone that wakes up during the ring hears all of it, and a page that closes has the last word', async () => {
  const [ana, ben] = [await connect('ana'), await connect('ben')]
  await call(ana, 'ben')
  const { call_id } = ben.last
  await send(ana, 'webrtc_signal', { call_id, type: 'ice-candidate', data: { candidate: 'a' } })
  const phone = await connect('ben')
  await settle()
  // The order counts: the call is announced before the candidate that belongs to it.
  expect(phone.heard).toEqual(['incoming_call', 'webrtc_signal'])
  await send(phone, 'answer_call', { call_id, action: 'accept' })

  // Sends the token in the body instead of passing `as`. Cleo has no connection here, so hers is
  // fetched anew.
  const close = async (nickname: 'ana' | 'cleo') => {
    const token = nickname === 'ana' ? await tokens.get('ana') : await service.tokenOf(nickname)
    for (const line of lines) line.heard = []
    await service.ask('POST', '/api/calls/end-beacon', { call_id, duration: 3, token })
    await settle()
    return phone.heard
  }
  expect(await close('cleo')).toEqual([])
  expect(await close('ana')).toEqual(['call_ended'])
})

test('a second answer to a call does not disturb it', async () => {
  const [ana, ben, second] = [await connect('ana'), await connect('ben'), await connect('ben')]
  await call(ana, 'ben')
  const accept = { call_id: ben.last.call_id, action: 'accept' }
  await send(ben, 'answer_call', accept)
  expect(await send(ben, 'answer_call', accept)).toEqual(['', '', ''])
  // The same accept from Ben's other connection is told that the call is over, while the call
  // itself goes on undisturbed.
  expect(await send(second, 'answer_call', accept)).toEqual(['', '', 'call_ended'])
})

test('a ring ends by a decline, a cancel or the time', async () => {
  const [ana, ben] = [await connect('ana'), await connect('ben')]
  await call(ana, 'ben')
  const reject = { call_id: ben.last.call_id, action: 'reject' }
  expect(await send(ben, 'answer_call', reject)).toEqual(['call_rejected', ''])
  await call(ana, 'ben')
  expect(await send(ana, 'end_call', { call_id: ana.last.call_id, duration: 0 })).toEqual(['', 'call_ended'])
  await call(ana, 'ben')
  // A ring lasts 55 seconds: nothing at 54, both sides told one second later, and no second notice
  // in the minute after.
  expect(await later(54_000)).toEqual(['', ''])
  expect(await later(1_000)).toEqual(['call_rejected timeout', 'call_timeout'])
  expect(await later(60_000)).toEqual(['', ''])
})

test('a call outlives a short loss of the connection, not a long one', async () => {
  const [ana, ben] = [await connect('ana'), await connect('ben')]
  await call(ana, 'ben')
  const { call_id } = ben.last
  await send(ben, 'answer_call', { call_id, action: 'accept' })
  const gone = async (line: Line) => {
    line.socket.disconnect()
    // The server notices a lost connection a little later, so this waits until Ana, the first of
    // the people, counts as offline.
    await expect.poll(() => service.backend.world.online(service.backend.world.people[0]!)).toBe(false)
  }
  // Two losses of 15 seconds make 30 together, yet the call lives, because each return starts the
  // count again.
  await gone(ana)
  await later(15_000)
  await gone(await connect('ana'))
  // The second loss has a time of its own.
  expect(await later(15_000)).toEqual(['', '', ''])
  const back = await connect('ana')
  // Were the old count still running, it would end the call in these 21 seconds.
  expect(await later(21_000)).toEqual(['', '', '', ''])
  const restart = { call_id, type: 'offer', data: offer }
  expect(await send(back, 'webrtc_signal', restart)).toEqual(['', 'webrtc_signal', '', ''])
  await gone(back)
  // The limit for one loss is 20 seconds: still quiet after 19, and the next second ends the call
  // for Ben.
  expect(await later(19_000)).toEqual(['', '', '', ''])
  expect(await later(1_000)).toEqual(['', 'call_ended', '', ''])
})

test('a caller without a connection learns on return what became of the ring', async () => {
  const [ana, ben] = [await connect('ana'), await connect('ben')]
  const isOnline = () => service.backend.world.online(service.backend.world.people[0]!)
  // The caller goes offline before Ben answers, so the outcome can only be heard on the new
  // connection.
  const answer = async (caller: Line, action: string) => {
    await call(caller, 'ben')
    caller.socket.disconnect()
    await expect.poll(isOnline).toBe(false)
    await send(ben, 'answer_call', { call_id: ben.last.call_id, action })
    const back = await connect('ana')
    await settle()
    return back
  }
  const back = await answer(ana, 'accept')
  expect(back.heard).toEqual(['call_accepted'])
  expect((await answer(back, 'reject')).heard).toEqual(['call_rejected'])
})

test('a window that was closed in a call leaves nobody busy for ever', async () => {
  const [ana, ben, cleo] = [await connect('ana'), await connect('ben'), await connect('cleo')]
  await call(ana, 'ben')
  await send(ben, 'answer_call', { call_id: ben.last.call_id, action: 'accept' })
  // Opened before the first window closes, so Ana never goes offline and the count for a lost
  // connection does not help here.
  const again = await connect('ana')
  ana.socket.disconnect()
  // Ana is still there, but nobody knows whether the call is.
  await expect.poll(() => call(cleo, 'ben')).toEqual(['', 'incoming_call', 'call_ringing', ''])
  // The poll places a real call on each try, and the one that matched is still ringing.
  await send(cleo, 'end_call', { call_id: cleo.last.call_id, duration: 0 })
  // Who calls again has left the old call for certain.
  expect(await call(again, 'ben')).toEqual(['', 'call_ended,incoming_call', '', 'call_ringing'])
})

test('who may not call learns why, before the call and from it', async () => {
  const ana = await connect('ana')
  await connect('ben')
  const as = await tokens.get('ana')
  const { ask } = service
  // `blocked` is Ana, whom Ben blocks at the end of the test.
  const [blocked, ben, cleo] = ['ana', 'ben', 'cleo'].map(
    nickname => service.backend.world.find({ nickname })!,
  )
  // Returns the preflight's verdict and reason, then what Ana and Ben hear from a real call. The
  // settings stay in place for later steps.
  const attempt = async (to: 'ben' | 'cleo', settings: object) => {
    await ask('PATCH', `/local/people/${to}`, { settings })
    const { profile_secure_id } = to === 'ben' ? ben! : cleo!
    const { body } = await ask('GET', `/api/calls/preflight/${profile_secure_id}`, undefined, { as })
    return [body.can_call, body.reason, ...(await call(ana, to))]
  }
  const hangUp = () => send(ana, 'end_call', { call_id: ana.last.call_id, duration: 0 })

  const refused = (reason: string) => [`call_rejected ${reason}`, '']
  const nobody = { explorer_call_policy: 'nobody' }
  const matches = { explorer_call_policy: 'matches_only' }
  // The two answers use different words for one refusal: `not_accepting` before the call,
  // `privacy_nobody` from it.
  expect(await attempt('ben', nobody)).toEqual([false, 'not_accepting', ...refused('privacy_nobody')])
  expect(await attempt('cleo', matches)).toEqual([
    false,
    'match_required',
    ...refused('privacy_matches_only'),
  ])
  expect(await attempt('ben', matches)).toEqual([true, null, 'call_ringing', 'incoming_call'])
  await hangUp()
  // The preflight does not mind that Cleo has no connection; only the call itself finds her
  // offline.
  expect(await attempt('cleo', { explorer_call_policy: 'everyone' })).toEqual([
    true,
    null,
    ...refused('offline'),
  ])
  expect(await call(ana, 'ana')).toEqual(refused('unavailable'))

  const dear = { explorer_call_policy: 'gift_required', call_gift_min_cents: 500 }
  const unpaid = [false, 'gift_required', ...refused('gift_required')]
  expect(await attempt('ben', dear)).toEqual(unpaid)
  expect(ana.last).toEqual({ reason: 'gift_required', call_gift_min_cents: 500, callee_name: 'Ben' })
  const give = (name: string) => {
    const item_id = catalogOf(service.backend.world).find(item => item.name === name)!.id
    return ask(
      'POST',
      '/api/gifts/send',
      { receiver_profile_secure_id: ben!.profile_secure_id, item_id },
      { as },
    )
  }
  await give('Coffee')
  // Coffee alone does not open the line at a minimum of 500 cents; after the chocolate the call
  // goes through.
  expect(await attempt('ben', dear)).toEqual(unpaid)
  await give('Chocolate')
  // A ring that nobody answered leaves the gift its call.
  for (const _ of [1, 2]) {
    expect(await attempt('ben', dear)).toEqual([true, null, 'call_ringing', 'incoming_call'])
    await hangUp()
  }
  await call(ana, 'ben')
  // `lines[1]` is Ben's connection, the second one opened.
  await send(lines[1]!, 'answer_call', { call_id: ana.last.call_id, action: 'accept' })
  await hangUp()
  // An answered call uses up the gift, so the next one is refused as before.
  expect(await attempt('ben', dear)).toEqual(unpaid)

  const block = { profile_secure_id: blocked!.profile_secure_id, reason: 'spam' }
  await ask('POST', '/api/block', block, { as: await tokens.get('ben') })
  const everyone = { explorer_call_policy: 'everyone' }
  // Although everyone may call now, the block goes first. The preflight gives the same reason as
  // for `nobody`, and the call says `call_blocked`.
  expect(await attempt('ben', everyone)).toEqual([false, 'not_accepting', ...refused('call_blocked')])
})
