import { expect, it, vi } from 'vitest'
import { iceServers } from './ice-servers.ts'

it.each([
  ['turn:relay:3478', ['turn:relay:3478']],
  [
    'turn:relay:3478, turn:relay:3478?transport=tcp,turns:relay:443?transport=tcp',
    ['turn:relay:3478', 'turn:relay:3478?transport=tcp', 'turns:relay:443?transport=tcp'],
  ],
])('reaches the relay at each address of %s', (TURN_URL, urls) => {
  vi.stubGlobal('window', { AppConfig: { TURN_URL, TURN_USERNAME: 'calls', TURN_CREDENTIAL: 'secret' } })
  expect(iceServers()).toEqual([{ urls, username: 'calls', credential: 'secret' }])
})

it('has none where nobody named one', () => {
  vi.stubGlobal('window', { AppConfig: { TURN_URL: '' } })
  expect(iceServers()).toEqual([])
})
