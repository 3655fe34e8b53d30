import { beforeEach, expect, it, vi } from 'vitest'
import { signedIn } from './check-auth.ts'
import { endSession } from './end-session.ts'

const socket = { connected: true, sendBuffer: ['a like'], disconnect: vi.fn() }
const toBackend = vi.fn()
const token = `x.${btoa('{}')}.x`

beforeEach(() => {
  localStorage.clear()
  for (const key of ['jwt', 'refresh_token', 'userNickname', 'edu_dismissed', 'theme'])
    localStorage.setItem(key, key === 'jwt' ? token : '"x"')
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
  const told = vi.fn(() => [signedIn.value, localStorage.getItem('jwt')])
  window.addEventListener('lu:logout', told, { once: true })

  endSession({ byHand: true })

  expect({ ...localStorage }).toEqual({ theme: '"x"', lu_signed_out: '1' })
  expect(sessionStorage).toHaveLength(0)
  expect([socket.sendBuffer, socket.disconnect.mock.calls.length]).toEqual([[], 1])
  expect(told).toHaveReturnedWith([false, null])
  const [, request] = toBackend.mock.lastCall!
  expect(request).toMatchObject({ keepalive: true, headers: { Authorization: `Bearer ${token}` } })
})

it('leaves the backend and the tab alone when the backend ended the session', () => {
  endSession({ byHand: false })
  expect(toBackend).not.toHaveBeenCalled()
  expect(sessionStorage.getItem('draft')).toBe('x')
  expect({ ...localStorage }).toEqual({ theme: '"x"' })
})

it('takes the notices for the person away, but not the one that says why the session ended', () => {
  const clear = vi.fn()
  vi.stubGlobal('ToastUtils', { clear })
  endSession({ byHand: true })
  endSession({ byHand: false })
  expect(clear).toHaveBeenCalledOnce()
})
