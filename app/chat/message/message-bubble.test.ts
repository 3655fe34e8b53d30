/*
 * Mounts a single message bubble and checks what each kind of message shows and which events it
 * gives to its host: gestures, the menu, delivery marks, quotes, invitations, gifts and pictures.
 * show builds the message and mounts it into the document, and the tests then act by pointer,
 * click or passing time. The service and the toasts are faked globals, with every toast collected
 * in said as its type and text. Answers of the service are set per test, mostly before the action
 * that asks for them.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { reactive } from 'vue'
import { tellSessionEnded } from '#core/page/session-end.ts'
import type { ChatGiftEntry, ChatMessage } from '#core/records/chat.ts'
import { resetSheets } from '#ui/sheets.ts'
import MessageBubble from './MessageBubble.vue'

const request = vi.fn()
const post = vi.fn()
const said: string[] = []

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2027, 2, 5, 12) })
  resetSheets()
  said.length = 0
  vi.stubGlobal('ApiUtils', { request: request.mockReset(), post: post.mockReset().mockResolvedValue({}) })
  vi.stubGlobal('ToastUtils', { show: (text: string, type: string) => said.push(`${type}: ${text}`) })
})
afterEach(() => {
  // Bubbles and menus of one test would otherwise be found by the next, as the menu is looked up
  // in the whole document.
  document.body.innerHTML = ''
  vi.useRealTimers()
})

/**
 * The message is reactive and is returned too: a test can read what the bubble changed in it, or
 * change it and see the bubble follow.
 */
function show(given: Partial<ChatMessage>, props = {}) {
  const msg = reactive({
    id: 7,
    content: 'Hello',
    created_at: new Date().toISOString(),
    status: 'sent',
    ...given,
  }) as ChatMessage
  const bubble = mount(MessageBubble, {
    props: { msg, senderName: 'Ben', ...props },
    attachTo: document.body,
  })
  // The height stays the same for every event, so a finger moves only sideways.
  const at = (name: string, x: number) =>
    bubble
      .get('.held')
      .element.dispatchEvent(
        new PointerEvent(name, { clientX: x, clientY: 9, pointerType: 'touch', bubbles: true }),
      )
  return { bubble, msg, at }
}
/**
 * Searched in the document and not in the bubble's wrapper, so it finds the menu wherever it is
 * drawn.
 */
const buttons = () => [...document.querySelectorAll<HTMLButtonElement>('.message-menu button')]
async function choose(name: string) {
  buttons()
    .find(({ textContent }) => textContent.includes(name))!
    .click()
  await flushPromises()
}
/**
 * Cuts off the icon's name, four or more small letters or underscores before the label. Reactions
 * are emoji and stay as they are.
 */
const words = () => buttons().map(({ textContent }) => textContent.replace(/^\s*[a-z_]{4,}/, '').trim())

describe('a finger', () => {
  it('that stays opens the menu, and its end presses nothing beneath', async () => {
    const { bubble, at } = show({ reply_data: { id: 3, content: 'Hi', is_mine: true } })
    at('pointerdown', 100)
    // One millisecond short of half a second the menu is still closed; 20 ms later it is open.
    await vi.advanceTimersByTimeAsync(499)
    expect(buttons()).toHaveLength(0)
    await vi.advanceTimersByTimeAsync(20)
    expect(words()).toEqual(['👍', '❤️', '😊', '😂', '😮', '🔥', 'Reply', 'Copy text', 'Report'])
    at('pointerup', 100)
    // Returns how often the quote has been followed so far, so an unchanged number means that the
    // click was swallowed. The detail of a click is 0 when a key caused it.
    const press = (detail: number) => {
      bubble.get('.quote').element.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }))
      return bubble.emitted('scroll-to')?.length ?? 0
    }
    // The finger's own click, the next one, and a key's, which has no finger behind it.
    expect([1, 1, 0].map(press)).toEqual([0, 1, 2])
  })

  // Swiping answers in one direction only, to the right for another's message and to the left for
  // one's own, and 40 pixels are too few where 45 are enough.
  it.each([
    ['another’s message to the right', false, 45, 1],
    ['another’s message to the left', false, -45, 0],
    ['an own message to the left', true, -45, 1],
    ['not far enough', false, 40, 0],
  ])('that swipes %s answers or not', async (_, is_mine, way, answers) => {
    const { bubble, at } = show({ is_mine })
    at('pointerdown', 100)
    // Goes there in two steps, as a finger would: for 45 pixels from 100 to 122.5 and then to 145.
    at('pointermove', 100 + way / 2)
    at('pointermove', 100 + way)
    at('pointerup', 100 + way)
    // Longer than a finger must stay to open the menu, so this also shows that a swipe has called
    // that off.
    await vi.advanceTimersByTimeAsync(600)
    expect(bubble.emitted('reply') ?? []).toHaveLength(answers)
    expect(buttons()).toHaveLength(0)
  })
})

describe('the menu', () => {
  async function menu(given: Partial<ChatMessage>) {
    const shown = show(given)
    await shown.bubble.get('.held').trigger('contextmenu')
    await vi.advanceTimersByTimeAsync(50)
    return shown
  }

  it('of what the service doesn’t know yet takes no reactions, but can be unsent', async () => {
    // The message has only a temporary id, which the service couldn't match with a reaction. Being
    // one's own, it offers Unsend in place of Report.
    const { bubble } = await menu({ id: 'temp-1', is_mine: true, status: 'failed' })
    expect(words()).toEqual(['Reply', 'Copy text', 'Unsend'])
    await choose('Unsend')
    expect(bubble.emitted('delete')).toHaveLength(1)
  })

  it('says "Copied" only when something was', async () => {
    // The clipboard refuses the first time and accepts from then on, one outcome for each round of
    // the loop.
    const writeText = vi.fn().mockRejectedValueOnce(new Error('refused')).mockResolvedValue(undefined)
    vi.stubGlobal('navigator', { ...navigator, clipboard: { writeText } })
    for (const _ of 'ab') {
      await menu({})
      await choose('Copy text')
      // Otherwise choose, which takes the first match, could press the button of the earlier menu.
      document.body.innerHTML = ''
    }
    expect(said).toEqual(['error: The text could not be copied.', 'success: Copied'])
  })

  it('reports whoever wrote the message', async () => {
    await menu({ sender_profile_secure_id: 'b1' })
    await choose('Report')
    // There is no ReportModal yet, and the user is told so instead of nothing happening.
    expect(said).toEqual(['error: Reporting is not available right now.'])
    const open = vi.fn()
    vi.stubGlobal('ReportModal', { open })
    await menu({ sender_profile_secure_id: 'b1' })
    // The last button in the document is Report of the menu opened latest, whatever is left of the
    // one before.
    buttons().at(-1)!.click()
    await flushPromises()
    expect(open.mock.lastCall![0]).toMatchObject({ profileSecureId: 'b1', userNickname: 'this user' })
  })
})

// An unknown status reads as Sent. The empty label stands for a queued message, which has the word
// Queued after its time instead of a labelled mark.
test.each<[Partial<ChatMessage>, string]>([
  [{ status: 'sending' }, 'Sending'],
  [{ status: 'queued' }, ''],
  [{ status: 'delivered' }, 'Delivered'],
  [{ status: 'read' }, 'Read'],
  [{ status: 'odd' as never }, 'Sent'],
  [{ status: 'failed' }, 'Tap to retry sending'],
])('an own message with %j shows how far it came', async (given, label) => {
  const { bubble } = show({ is_mine: true, ...given })
  const mark = bubble.find(`.time [aria-label="${label}"]`)
  expect(label ? mark.exists() : bubble.get('.time').text().endsWith('Queued')).toBe(true)
  // Only the mark of a failed message can be tapped, to send it again.
  if (given.status !== 'failed') return
  await mark.trigger('click')
  expect(bubble.emitted('retry')).toHaveLength(1)
})

test('a quote never shows what only programs read', () => {
  // The content of a location is JSON for the map, so the quote names the kind of message instead.
  const quote = { id: 3, content: '{"lat":40.7,"lng":-74}', message_type: 'location', is_mine: true } as const
  expect(show({ reply_data: quote }).bubble.get('.quote').text()).toBe('↩ You 📍Location')
})

test('a quote is cut after sixty letters and leads to its message', async () => {
  // One letter more than fits: 60 remain, followed by three dots. The sign before them comes from
  // the message type.
  const quote = { id: 3, content: 'a'.repeat(61), message_type: 'voice_message', is_mine: false } as const
  const { bubble } = show({ reply_data: quote })
  expect(bubble.get('.quote').text()).toBe(`↩ Ben 🎵${'a'.repeat(60)}...`)
  await bubble.get('.quote').trigger('click')
  // The event carries the id of the quoted message, 3, and not that of the bubble, 7.
  expect(bubble.emitted('scroll-to')).toEqual([[3]])
})

test('a GIF from anywhere but the GIF service isn’t loaded', () => {
  // Loading it would tell a foreign server that the message was read, so the bubble keeps to the
  // word GIF.
  const { bubble } = show({ message_type: 'gif', content: 'https://tracker.test/x.gif' })
  expect([bubble.find('img').exists(), bubble.get('.bubble').text()]).toEqual([
    false,
    expect.stringMatching(/^GIF/),
  ])
})

describe('a date invitation', () => {
  // Made anew for each use, because accepting or declining writes the new status into the object.
  const invitation = () => ({
    invitation_id: 3,
    status: 'Pending' as const,
    proposed_datetimes: ['2027-03-15T10:30'],
    locations: [{ name: 'The corner bookshop', address: 'Front Street' }],
    message: null,
  })
  async function answer(word: string, outcome: unknown) {
    // Without an outcome the default of beforeEach stays, and the service accepts the answer.
    if (outcome) post.mockRejectedValue(outcome)
    const shown = show({ message_type: 'schedule_invitation', invitation_data: invitation() })
    await shown.bubble
      .findAll('button')
      .find(button => button.text() === word)!
      .trigger('click')
    await flushPromises()
    return shown
  }

  // The status changes only once the service has agreed; after any failure here it stays Pending.
  // A 403 opens the gate without a toast. A 404, or a 400 saying that it was already processed,
  // asks the host to fetch the invitation again, while a 500 just invites another try.
  it.each([
    ['Accept', undefined, 'Accepted', 'success: 📅 Date confirmed!', undefined],
    ['Accept', { status: 403 }, 'Pending', undefined, 'open-gate'],
    [
      'Accept',
      { status: 400, rawDetail: 'Invitation already processed' },
      'Pending',
      'info: This invitation was already responded to.',
      'refresh-invitation',
    ],
    [
      'Accept',
      { status: 500 },
      'Pending',
      'error: Could not accept invitation. Please try again.',
      undefined,
    ],
    ['Decline', undefined, 'Rejected', 'info: Invitation declined', undefined],
    [
      'Decline',
      { status: 404 },
      'Pending',
      'info: This invitation was already responded to.',
      'refresh-invitation',
    ],
  ])('answered with %s, after %j, is %s', async (word, error, status, text, event) => {
    const { bubble, msg } = await answer(word, error)
    expect([msg.invitation_data?.status, said]).toEqual([status, text ? [text] : []])
    if (event) expect(bubble.emitted(event)).toHaveLength(1)
    // With a single time and place proposed, Accept sends just these. The request is the same
    // whether or not it then fails.
    if (word === 'Accept')
      expect(post.mock.lastCall!.slice(0, 2)).toEqual([
        '/api/schedule/invitations/3/accept',
        { selected_datetime: '2027-03-15T10:30', selected_location: invitation().locations[0] },
      ])
  })
})

describe('gifts', () => {
  // Amounts are in cents: 1999 is shown as $19.99.
  const gift = (more: Partial<ChatGiftEntry>) => ({
    item_emoji: '🌹',
    item_name: 'Rose',
    amount_cents: 1999,
    ...more,
  })

  // Declined counts before opened, and for opened_at it is enough that something is there, even a
  // word that is no date. The sender sees Sent or Pending and can't open the gift; the receiver
  // can open it in any of these states, even again.
  it.each([
    [{}, false, 'Received', true],
    [{ opened_at: 'then' }, false, 'Opened', true],
    [{ opened_at: 'then', status: 'declined' }, false, 'Declined', true],
    [{ status: 'pending' }, true, 'Pending', false],
    [{}, true, 'Sent', false],
  ])('one with %j (own: %s) is "%s"', async (more, is_mine, badge, opens) => {
    const one = gift(more)
    // When a message has both gifts and gift_data, the list wins: the event must carry the rose,
    // not the coffee.
    const other = gift({ item_name: 'Coffee' })
    const { bubble } = show({
      message_type: 'gift',
      content: '🌹 Rose',
      is_mine,
      gifts: [one],
      gift_data: other,
    })
    expect(bubble.get('.badge').text()).toBe(badge)
    expect(bubble.get('.gift').text()).toContain('$19.99')
    expect(bubble.text().includes('Tap to reveal')).toBe(badge === 'Received')
    // The content only repeats the gift's emoji and name, so it isn't drawn a second time as a
    // caption.
    expect(bubble.find('.caption').exists()).toBe(false)
    await bubble.get('.gift').trigger('click')
    expect(bubble.emitted('open-gift')).toEqual(opens ? [[{ giftData: one, senderName: 'Ben' }]] : undefined)
  })

  it('several open together, but none twice', async () => {
    // The second of the three is open already, so the tap asks only for 1 and 3.
    const gifts = [1, 2, 3].map(id => gift({ gift_transaction_id: id, opened: id === 2 }))
    const { bubble, msg } = show({ message_type: 'gift', content: 'For you', gifts })
    expect(bubble.get('.caption').text()).toBe('For you')
    expect(bubble.get('.gifts').attributes('aria-label')).toBe('3 gifts: Rose, Rose, Rose. Tap to open.')
    await bubble.get('.gifts').trigger('click')
    expect(bubble.emitted('open-gifts-bulk')).toEqual([[{ messageId: 7, ids: [1, 3] }]])
    // Marked through the reactive message, as a host would do after opening them. The next tap
    // finds nothing left to open and emits no further event.
    for (const one of msg.gifts!) one.opened = true
    await bubble.get('.gifts').trigger('click')
    expect(bubble.emitted('open-gifts-bulk')).toHaveLength(1)
    expect(bubble.get('.gifts').text()).toContain('Opened')
  })
})

describe('a picture', () => {
  // As much of a fetch response as the bubble needs, with a single letter for the picture.
  const bytes = () => ({ ok: true, status: 200, blob: async () => new Blob(['x']) })
  const missing = { ok: false, status: 404 }
  beforeEach(() => {
    // That letter is no image which could be decoded, so decoding is made to succeed.
    vi.spyOn(HTMLImageElement.prototype, 'decode').mockResolvedValue()
    // Lives on window and would carry over from one test to the next, as when fetches are left
    // unanswered.
    window._msgImgFetchCount = 0
    tellSessionEnded()
  })

  it('is fetched with at most three others', async () => {
    const answers: (() => void)[] = []
    // Each request waits until the test calls its entry in answers, so the length of the list is
    // the number of requests made.
    request.mockImplementation(() => new Promise(resolve => answers.push(() => resolve(bytes()))))
    for (const id of [1, 2, 3, 4, 5]) show({ id, message_type: 'image' })
    await vi.advanceTimersByTimeAsync(1000)
    // Four of the five have begun; the fifth starts only after one of them has been answered.
    expect(answers).toHaveLength(4)
    answers[0]!()
    await vi.advanceTimersByTimeAsync(200)
    expect(answers).toHaveLength(5)
  })

  it('to look at once is destroyed only when it is here to be seen', async () => {
    // With no network the picture isn't here when it is tapped. Telling the host then would spend
    // the only look on nothing.
    request.mockRejectedValueOnce(new Error('no network')).mockRejectedValueOnce(new Error('no network'))
    const { bubble } = show({ message_type: 'image', is_self_destruct: true })
    await flushPromises()
    await bubble.get('.reveal').trigger('click')
    await flushPromises()
    expect(bubble.emitted('reveal-message')).toBeUndefined()
    request.mockResolvedValue(bytes())
    await bubble.get('.reveal').trigger('click')
    await flushPromises()
    // Now the picture has arrived, and only now does the host hear of it, by the message's id. The
    // 30 seconds start here as well.
    expect(bubble.emitted('reveal-message')).toEqual([[7]])
    expect(bubble.get('.left').text()).toBe('30s')
    await vi.advanceTimersByTimeAsync(29_000)
    expect(bubble.get('.left').text()).toBe('1s')
    await vi.advanceTimersByTimeAsync(1000)
    // After the full 30 seconds the countdown is gone, while the picture itself is still drawn.
    expect([bubble.find('.left').exists(), bubble.find('img').exists()]).toEqual([false, true])
  })

  it('to look at once is not shown to somebody who has looked at it on another device', async () => {
    // The picture is delivered at first, but the question put on the tap is answered with 404: it
    // was deleted in between. What was already fetched must then not be shown.
    request.mockResolvedValueOnce(bytes()).mockResolvedValueOnce(missing)
    const { bubble } = show({ message_type: 'image', is_self_destruct: true })
    await flushPromises()
    await bubble.get('.reveal').trigger('click')
    await flushPromises()
    expect(bubble.find('img').exists()).toBe(false)
    expect(bubble.text()).toContain('View once — already viewed')
  })

  it('that was looked at is gone', async () => {
    // Here the message has been read and its file is gone from the start, so the note appears
    // without a tap.
    request.mockResolvedValue(missing)
    const { bubble } = show({ message_type: 'image', is_self_destruct: true, read_at: 'then' })
    await flushPromises()
    expect(bubble.text()).toContain('View once — already viewed')
  })
})
