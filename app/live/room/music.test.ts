/*
 * Follows the room's music through a call and the end of its scope, with a fake `Audio` that
 * enters itself in `playing` while it plays.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { call } from '../../calls/state.ts'
import { useRoomMusic } from './useRoomMusic.ts'

const playing = new Set<object>()
class Player {
  play = async () => playing.add(this)
  pause = () => playing.delete(this)
  removeAttribute() {}
}
const heard = () => vi.waitFor(() => expect(playing.size).toBe(1))
const silent = () => vi.waitFor(() => expect(playing.size).toBe(0))
const scope = effectScope()
afterEach(() => {
  scope.stop()
  call.isAsking = false
})

it('makes way for a call, comes back after it, and ends with the room', async () => {
  vi.stubGlobal('Audio', Player)
  const music = scope.run(() => useRoomMusic('https://example.com/a.wav'))!
  music.start()
  await heard()
  call.isAsking = true
  await silent()
  // `isOn` keeps the wish for music during the call, so the music can come back without another
  // `start`.
  expect(music.isOn.value).toBe(true)
  call.isAsking = false
  await heard()
  scope.stop()
  await silent()
})
