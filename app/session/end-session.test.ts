/*
 * Checks what is left in storage, on the socket and on the screen after a session ends for each of
 * the three causes. Expectations follow endSession without waiting, which holds it to doing this
 * work in the same turn.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { atSessionEnd } from '#core/page/session-end.ts'
import { signedIn } from './check-auth.ts'
import { endSession } from './end-session.ts'

const socket = { connected: true, sendBuffer: ['a like'], disconnect: vi.fn() }
const toBackend = vi.fn()
/**
 * Its claims are empty, so it has no expiry and would count as signed in for as long as it is
 * stored.
 */
const token = `x.${btoa('{}')}.x`

beforeEach(() => {
  localStorage.clear()
  const personal = [
    'refresh_token',
    'edu_dismissed',
    'lu_last_position',
    'explorer_filters',
    'safety_strip_v1_7',
  ]
  // The theme belongs to the device and not to the person, so it has to outlive each ending.
  for (const key of ['jwt', ...personal, 'theme']) localStorage.setItem(key, key === 'jwt' ? token : '"x"')
  sessionStorage.setItem('draft', 'x')
  signedIn.value = true
  socket.sendBuffer = ['a like']
  vi.stubGlobal('fetch', toBackend.mockReset().mockRejectedValue(new TypeError('Failed to fetch')))
  vi.stubGlobal('GlobalSocketManager', { socket })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

it('ends everything in one turn, even if a part of it fails', () => {
  vi.stubGlobal('AuthUtils', {
    setStoredToken() {
      throw new Error('broken')
    },
  })
  // Records what a listener finds when it is told: by then signedIn must be false and the token
  // gone, though setStoredToken throws.
  const told = vi.fn(() => [signedIn.value, localStorage.getItem('jwt')])
  atSessionEnd(told)

  endSession('sign-out')

  expect({ ...localStorage }).toEqual({ theme: '"x"', lu_signed_out: '1' })
  expect(sessionStorage).toHaveLength(0)
  expect([socket.sendBuffer, socket.disconnect.mock.calls.length]).toEqual([[], 1])
  expect(told).toHaveReturnedWith([false, null])
})

it('leaves the tab alone when the backend ended the session', () => {
  endSession('backend')
  expect(sessionStorage.getItem('draft')).toBe('x')
  expect({ ...localStorage }).toEqual({ theme: '"x"' })
})

it('leaves the mark of a sign-out for a token that ran out, too, since the cookie goes on', () => {
  endSession('expiry')
  expect({ ...localStorage }).toEqual({ theme: '"x"', lu_signed_out: '1' })
  expect(sessionStorage.getItem('draft')).toBe('x')
})

it('takes the notices for the person away, but not the one that says why the session ended', () => {
  const clear = vi.fn()
  vi.stubGlobal('ToastUtils', { clear })
  endSession('sign-out')
  // The first ending removed the token, so this one finds none and leaves the notices alone.
  endSession('backend')
  expect(clear).toHaveBeenCalledOnce()
})
