/*
 * Pins down which words of a failure reach people: first `friendlyDetail` on a detail alone, then
 * `friendlyError` on whatever was caught, and last its fallback. Each row of a table holds a name,
 * an input and the line expected from it. The generated texts sit at a limit or one past it: 240
 * for a detail, 120 for a message.
 */
import { expect, test } from 'vitest'
import { DEFAULT_MESSAGE, friendlyDetail, friendlyError } from './friendly-error.ts'

const text = (length: number) => 'x'.repeat(length)
/**
 * Shaped like a refusal, with the same value as `detail` and `rawDetail`. The default message is
 * one that `friendlyError` skips when it falls back to messages, so a row has to pass its own to
 * see one shown.
 */
const failure = (detail: unknown, message = 'Request failed') =>
  Object.assign(new Error(message), { status: 400, detail, rawDetail: detail })

// The rows follow an order of precedence: joined rules, `message`, the nested members, a reason
// with a blank in it, and the line of a code last. The code `constructor` guards the lookup, which
// must not find what objects inherit.
test.each([
  ['a text is trimmed', `  ${text(240)} `, text(240)],
  ['a text that is too long', text(241), null],
  ['only blanks', '   ', null],
  ['the first listed fault', [{ loc: ['body'] }, { msg: 'Too short' }, { msg: 'Other' }], 'Too short'],
  ['a later fault never replaces one that is too long', [{ msg: text(241) }, { msg: 'short' }], null],
  ['rules are joined', { error: 'password_validation', messages: ['One', 2, 'Two'] }, 'One • Two'],
  ['rules that are too long together', { messages: [text(241), 'Two'] }, text(241)],
  ['an empty message ends the search', { message: '', detail: 'more' }, ''],
  ['a message that is too long does not', { message: text(241), description: 'more' }, 'more'],
  ['the first nested member decides', { detail: {}, description: 'no', error: 'account_locked' }, 'locked'],
  ['a reason in words wins over a code', { error: 'account_locked', reason: 'Until Monday' }, 'Until Monday'],
  ['a reason that repeats the error is none', { error: 'not so', reason: 'not so' }, null],
  ['a code as the reason', { reason: 'account_suspended' }, 'suspended'],
  ['an unknown code', { error: 'constructor' }, null],
  ['a number', 7, null],
])('detail: %s', (_, detail, line) => {
  const found = friendlyDetail(detail)
  // These two words stand for the longer lines of their codes, so the table doesn't repeat the
  // full wording.
  if (line === 'locked' || line === 'suspended') expect(found).toContain(line)
  else expect(found).toBe(line)
})

// An error without a detail is read as if it were the detail, so its `message` is taken before the
// filter on messages is reached. That is why "Request failed" comes through there. With `{ error:
// 'odd' }` as the detail, the same words do meet that filter and the default is shown.
test.each([
  [
    'its detail before its message',
    failure({ error: 'invalid_credentials' }),
    'Incorrect email or password.',
  ],
  ['its message where the detail says nothing', failure({ error: 'odd' }, 'Card declined'), 'Card declined'],
  ['not the bare "Request failed"', failure({ error: 'odd' }), DEFAULT_MESSAGE],
  ['no message over 120', failure({}, text(121)), DEFAULT_MESSAGE],
  [
    'an error of its own',
    new Error('Request timed out. Check your connection.'),
    'Request timed out. Check your connection.',
  ],
  [
    'a refusal without a detail',
    Object.assign(new Error('Request failed'), { detail: undefined }),
    'Request failed',
  ],
  ['a refusal as it came', { detail: [{ msg: 'Too short' }] }, 'Too short'],
  ['a bare detail', { reason: 'Closed until noon' }, 'Closed until noon'],
  ['nothing', null, DEFAULT_MESSAGE],
  ['what the browser says of a lost connection', new TypeError('Failed to fetch'), DEFAULT_MESSAGE],
  ['what a server says by itself', failure('Internal Server Error'), DEFAULT_MESSAGE],
  ['what a browser says by itself', new Error('Load failed'), DEFAULT_MESSAGE],
  ['an empty message', failure({ message: '' }), DEFAULT_MESSAGE],
])('error: %s', (_, error, line) => {
  expect(friendlyError(error)).toBe(line)
})

test('the fallback counts only when it is a text', () => {
  expect(friendlyError(null, 'Try later')).toBe('Try later')
  expect(friendlyError(null, 5)).toBe(DEFAULT_MESSAGE)
})
