// @vitest-environment happy-dom
import { beforeEach, expect, it, vi } from 'vitest'
import { endSession, type Why } from './end-session.ts'
import { atSessionEnd, beforeSessionEnd } from './session-end.ts'

/**
 * One event still waits to be sent, so that a test can see it thrown away.
 */
const socket = { sendBuffer: ['a like'], disconnect: vi.fn() }
const clearPhone = vi.fn()
/**
 * Shaped like a JWT whose middle part names person 7, the owner of most of the drafts further
 * down.
 */
const token = `x.${btoa('{"uid":7}')}.x`

beforeEach(() => {
  localStorage.clear()
  sessionStorage.clear()
  const personal = ['refresh_token', 'edu_dismissed', 'lu_last_position', 'explorer_filters']
  for (const key of [...personal, 'theme']) localStorage.setItem(key, '"x"')
  localStorage.setItem('jwt', token)
  for (const key of ['draftToken', 'other']) sessionStorage.setItem(key, 'x')
  socket.sendBuffer = ['a like']
  vi.stubGlobal('GlobalSocketManager', { socket })
  vi.stubGlobal('__luClearNativeTokens', clearPhone.mockReset())
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('ends everything in one turn, even if a part of it fails', () => {
  // This step comes before those that close the connection and tell everybody, so the checks below
  // show that a failure doesn't stop them.
  clearPhone.mockImplementation(() => {
    throw new Error('broken')
  })
  // Reads the token at the moment of being told: null shows that it was gone by then.
  const told = vi.fn(() => localStorage.getItem('jwt'))
  atSessionEnd(told)
  endSession('wished')
  expect({ ...localStorage }).toEqual({ theme: '"x"', lu_signed_out: '1' })
  expect(sessionStorage).toHaveLength(0)
  expect([socket.sendBuffer, socket.disconnect.mock.calls.length]).toEqual([[], 1])
  expect(told).toHaveReturnedWith(null)
})

// The last two columns are the sign-out mark and the keys left in the tab. When the session is
// refused, the app loses only draftToken, while the site's tab is emptied of both.
it.each<[Why, inApp: boolean, mark: string | undefined, tab: string[]]>([
  ['wished', true, '1', []],
  // The cookie goes on.
  ['expired', true, '1', ['other']],
  ['refused', true, undefined, ['other']],
  ['refused', false, undefined, []],
  ['confirmed', false, undefined, ['draftToken', 'other']],
])('%s, in the app: %s', (why, inApp, mark, tab) => {
  vi.stubGlobal('__LU_MOBILE_SPA__', inApp || undefined)
  endSession(why)
  expect(localStorage.lu_signed_out).toBe(mark)
  expect(Object.keys(sessionStorage)).toEqual(tab)
})

it('ends what this tab does before its connection goes, whichever tab has ended the session', () => {
  const told: unknown[] = []
  // This mock isn't reset before a test, so only calls from here on may count.
  const closed = socket.disconnect.mock.calls.length
  const stop = beforeSessionEnd(name => told.push([name, socket.disconnect.mock.calls.length - closed]))
  endSession('elsewhere')
  stop()
  expect(told).toEqual([[null, 0]])
})

it('takes the notices for the person away, but not the one that says why the session ended', () => {
  const clear = vi.fn()
  vi.stubGlobal('ToastUtils', { clear })
  endSession('wished')
  // The first end took the token away, so this one finds nobody signed in and leaves the notices
  // alone.
  endSession('refused')
  expect(clear).toHaveBeenCalledOnce()
})

it('whoever leaves by hand takes along what they have written, and nobody else’s', () => {
  const drafts = ['lu:party-draft:7:0', 'lu:chat-draft:7:2', 'lu:go-live-draft:7']
  const keep = () => {
    // 77 begins with 7 too: only the whole id may decide whose draft it is.
    for (const key of [...drafts, 'lu:party-draft:77:0']) localStorage.setItem(key, 'Elm Street 5')
  }
  const left = () =>
    Object.keys(localStorage)
      .filter(key => localStorage[key] === 'Elm Street 5')
      .sort()
  keep()
  endSession('refused')
  expect(left()).toEqual([...drafts, 'lu:party-draft:77:0'].sort())
  // Without the token there would be no id to tell whose drafts must go.
  localStorage.setItem('jwt', token)
  endSession('wished')
  expect(left()).toEqual(['lu:party-draft:77:0'])
})
