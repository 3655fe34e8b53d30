import { beforeEach, expect, it, vi } from 'vitest'
import { MediaAttempt } from './media.ts'

/** The person's answers to the requests, in order. */
let answers: { allow: (stream: MediaStream) => void; refuse: (error: Error) => void }[]
const newStream = (...kinds: string[]) => {
  const tracks = kinds.map(kind => ({ kind, stop: vi.fn() }))
  return { tracks, stream: { getTracks: () => [...tracks] } as unknown as MediaStream }
}
const refusal = new DOMException('no', 'NotAllowedError')

beforeEach(() => {
  answers = []
  const getUserMedia = () =>
    new Promise<MediaStream>((allow, refuse) => {
      answers.push({ allow, refuse })
    })
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
})

it('switches off what is allowed only after the end, and leaves the next attempt alone', async () => {
  const [first, second] = [new MediaAttempt(), new MediaAttempt()]
  const [late, wanted] = [newStream('audio', 'video'), newStream('audio')]
  const requests = [first.request({ audio: true, video: true }), second.request({ audio: true })]
  first.end()
  answers[1]!.allow(wanted.stream)
  answers[0]!.allow(late.stream)
  expect(await Promise.all(requests)).toEqual([undefined, wanted.stream])
  for (const track of late.tracks) expect(track.stop).toHaveBeenCalled()
  expect(wanted.tracks[0]!.stop).not.toHaveBeenCalled()
  expect([first.current, second.current]).toEqual([false, true])
})

it('switches off all its streams at the end, and asks for no more', async () => {
  const attempt = new MediaAttempt()
  const streams = [newStream('audio', 'video'), newStream('video')]
  for (const [n, { stream }] of streams.entries()) {
    const request = attempt.request({ video: true })
    answers[n]!.allow(stream)
    await request
  }
  attempt.end()
  for (const track of streams.flatMap(({ tracks }) => tracks)) expect(track.stop).toHaveBeenCalled()
  expect(await attempt.request({ audio: true })).toBeUndefined()
  expect(answers).toHaveLength(2)
})

it('tells of a refusal only while somebody waits for it', async () => {
  const [waiting, ended] = [new MediaAttempt(), new MediaAttempt()]
  const requests = [waiting.request({ audio: true }), ended.request({ audio: true })]
  ended.end()
  for (const { refuse } of answers) refuse(refusal)
  await expect(requests[0]).rejects.toBe(refusal)
  expect(await requests[1]).toBeUndefined()
})

it('finds no device where the page may not have any', async () => {
  vi.stubGlobal('navigator', {})
  await expect(new MediaAttempt().request({ audio: true })).rejects.toMatchObject({ name: 'NotFoundError' })
})
