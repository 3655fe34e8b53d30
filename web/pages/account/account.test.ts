/*
 * Checks the account page's logic and two of its dialogs against a scripted backend. Each test
 * sets `answer`, the stubbed `fetch` records the request body in `asked` and gives that answer,
 * and `toasts` collects what the person is told. The `account` object is shared by the whole
 * module and isn't reset between tests, so a test that depends on one of its values sets it first.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, test, vi } from 'vitest'
import { account, factsOf } from './account.ts'
import { activityTime } from './activity-time.ts'
import DeleteDialog from './DeleteDialog.vue'
import { tellLinkResult, unlink } from './links.ts'
import PasswordDialog from './PasswordDialog.vue'
import { setSecondFactor } from './second-factor.ts'

const toasts: string[] = []
const asked: unknown[] = []
const toSignIn = vi.fn()
let answer: () => Response

beforeEach(() => {
  // Emptied in place, because the stubs below and the assertions hold on to these same arrays.
  toasts.length = asked.length = 0
  answer = () => Response.json({})
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
  // `mockReset` returns the mock itself, so one expression both forgets the earlier calls and
  // installs it.
  vi.stubGlobal('ApiUtils', { refreshToken: async () => false, _handleAuthFailure: toSignIn.mockReset() })
  vi.stubGlobal('ProfileCache', {
    clearCache: vi.fn(),
    // Facebook counts as linked only once this profile is read, which lets a test see whether the
    // page has loaded it again.
    getProfile: async () => ({ has_facebook_linked: true }),
  })
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    // A request without a body is recorded as well, as an empty entry, so an empty `asked` proves
    // that nothing was sent at all.
    asked.push(body && JSON.parse(body as string))
    return answer()
  })
})

// A missing `mfa_enabled` counts as on, while a present null counts as off: the key's presence
// decides, not its value.
it.each([
  [{}, { mfaEnabled: true, verifier: 'Sumsub', createdDate: null }],
  [{ mfa_enabled: false }, { mfaEnabled: false }],
  [
    { mfa_enabled: null as never, has_google_linked: true },
    { mfaEnabled: false, google: true, facebook: false },
  ],
])('the profile %j shows %j', (profile, facts) => {
  expect(factsOf(profile)).toMatchObject(facts)
})

describe('a new password', () => {
  // Fills the three fields in their order in the dialog, submits, and reads the alert and the
  // strength before unmounting takes both out of the document.
  async function change(wanted: string, repeated = wanted) {
    const dialog = mount(PasswordDialog, { attachTo: document.body })
    const fields = document.querySelectorAll<HTMLInputElement>('.lu-modal input')
    for (const [n, text] of ['old', wanted, repeated].entries()) {
      fields[n]!.value = text
      fields[n]!.dispatchEvent(new Event('input'))
    }
    // Lets Vue take in the typed values before the form is submitted.
    await flushPromises()
    document.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }))
    await flushPromises()
    const said = document.querySelector('[role=alert]')?.textContent
    const strength = document.querySelector('.verdict')?.textContent
    dialog.unmount()
    return { said, strength }
  }

  // The last password lacks only the hyphen of `Abcdefg1-`, which does get sent in the next test:
  // a verdict of Strong isn't enough to pass the rules.
  it.each([
    ['abcdefgh', 'Abcdefgh1-', 'Weak', 'New passwords do not match'],
    ['Abcdefgh', undefined, 'Medium', 'Password does not meet all security requirements'],
    ['Abcdefg1', undefined, 'Strong', 'Password does not meet all security requirements'],
  ])('%s, repeated as %s, is %s and stays here', async (wanted, repeated, strength, said) => {
    expect(await change(wanted, repeated)).toEqual({ strength, said: expect.stringContaining(said) })
    expect(asked).toEqual([])
  })

  it('is refused in the words of each rule that it breaks', async () => {
    const detail = { error: 'password_validation', messages: ['Too common', 'Used before'] }
    answer = () => Response.json({ detail }, { status: 400 })
    expect((await change('Abcdefg1-')).said).toContain('Too common, Used before')
    expect(asked).toEqual([
      { current_password: 'old', new_password: 'Abcdefg1-', confirm_password: 'Abcdefg1-' },
    ])
  })
})

test('a refused second factor switches back', async () => {
  account.mfaEnabled = false
  answer = () => Response.json({}, { status: 500 })
  const saving = setSecondFactor(true)
  // The switch shows the wish before the answer is there; only the refusal turns it back.
  expect(account.mfaEnabled).toBe(true)
  await saving
  expect([account.mfaEnabled, toasts]).toEqual([false, ['Failed to update MFA settings']])
})

test('what was done stays so though its answer got lost', async () => {
  Object.assign(account, { mfaEnabled: false, google: true })
  const answers = [() => Promise.reject(new TypeError('Failed to fetch')), () => Response.json(me)]
  const me = { mfa_enabled: true, has_google_linked: false }
  let count = 0
  // Calls 0 and 2 are the two changes and lose their answers. Calls 1 and 3 read the profile,
  // which shows both changes as done, so neither is undone or reported as failed.
  vi.stubGlobal('fetch', async () => answers[count++ % 2]!())
  await setSecondFactor(true)
  await unlink('google')
  expect([account.mfaEnabled, account.google, toasts]).toEqual([true, false, ['Google account unlinked']])
})

// An unknown provider name in the address is never repeated to the person, yet the query is
// removed in that case too.
it.each([
  ['?linked=facebook', ['Facebook account linked successfully'], true],
  ['?linked=you won a prize', [], false],
  ['?link_error=google_already_linked', ['This account is already linked to another user'], false],
  ['?link_error=access_denied', ['Failed to link account'], false],
])('a link that comes back with %s says %j', async (query, said, isRead) => {
  account.facebook = false
  history.replaceState(null, '', `/account/${query}`)
  await tellLinkResult()
  expect([toasts, account.facebook, location.search]).toEqual([said, isRead, ''])
})

test('an account goes for the right word only, and a refusal leads nowhere', async () => {
  const dialog = mount(DeleteDialog, { attachTo: document.body })
  const [word, password] = document.querySelectorAll<HTMLInputElement>('.lu-modal input')
  async function submit(typed: string, secret: string) {
    for (const [field, text] of [
      [word!, typed],
      [password!, secret],
    ] as const) {
      field.value = text
      field.dispatchEvent(new Event('input'))
    }
    document.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }))
    await flushPromises()
  }
  // Three near misses: the wrong case, a trailing space and an empty password. None of them may
  // cause a request.
  for (const [typed, secret] of [
    ['delete', 'x'],
    ['DELETE ', 'x'],
    ['DELETE', ''],
  ] as const)
    await submit(typed, secret)
  expect(asked).toEqual([])
  answer = () => Response.json({ detail: 'Wrong password' }, { status: 401 })
  await submit('DELETE', 'x')
  expect([toasts, dialog.emitted('close')?.length]).toEqual([['Wrong password'], 1])
  // This 401 is about the password that was typed, so it mustn't be treated as the end of the
  // session.
  expect(toSignIn).not.toHaveBeenCalled()
  dialog.unmount()
})

it.each([
  [-5, 'Just now'],
  [90, '1m ago'],
  [59 * 60, '59m ago'],
  [3 * 3600, '3h ago'],
  [6 * 86_400, '6d ago'],
  [8 * 86_400, 'Mar 12, 2026'],
])('%i seconds ago is %s', (seconds, text) => {
  // Without a zone the text is read as local time, so noon less eight days is 12 March wherever
  // the test runs.
  const now = new Date('2026-03-20T12:00:00').getTime()
  expect(activityTime(new Date(now - seconds * 1000).toISOString(), now)).toBe(text)
})
