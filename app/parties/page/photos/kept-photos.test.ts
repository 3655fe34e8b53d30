/*
 * Plays an app that ends while two photos are being sent, then starts again from what the device
 * kept. `pictures` stands for the service and `device` for the store; both outlive the reset of
 * the modules, while the outbox's own state doesn't.
 */
import { expect, test, vi } from 'vitest'
import * as api from '#core/parties/api.ts'
import type { KeptPhoto } from './kept-photos.ts'
import { addPhoto, sendPhoto, waitingPhotos } from './outbox.ts'

vi.mock('#core/parties/api.ts')
vi.mock('#ui/images.ts', () => ({ pictureOnly: async (file: File) => file }))
/**
 * Mock factories are moved above the imports, so what they use has to be hoisted with them.
 */
const device = vi.hoisted(() => new Map<string, unknown>())
vi.mock('./kept-photos.ts', () => ({
  async keepPhoto(photo: KeptPhoto) {
    // Writing takes a moment, as on a real device, so code that doesn't wait for it would be
    // noticed.
    await new Promise(resolve => setTimeout(resolve, 5))
    device.set(photo.id, { ...photo })
  },
  forgetPhoto: async (id: string) => device.delete(id),
  keptPhotos: async () => [...device.values()],
}))

/** The pictures that the service has of a party. */
const pictures: { media_id: number }[] = []
const chosen = (id: string): KeptPhoto => ({
  id,
  party: 7,
  place: 'media',
  file: new File([id], 'photo.jpg', { type: 'image/jpeg' }),
  at: Date.now(),
})

test('photos that were under way when the app ended get there once', async () => {
  vi.mocked(api.fetchParty).mockImplementation(async () => ({ media: [...pictures] }) as never)
  const put = async () => void pictures.push({ media_id: pictures.length + 1 })
  vi.mocked(api.addMedia).mockImplementation(put as never)
  for (const id of ['first', 'second']) await addPhoto(chosen(id))

  // The second one never arrives, the first one does; nobody hears of either.
  vi.mocked(api.addMedia).mockRejectedValueOnce(new TypeError('Failed to fetch'))
  await sendPhoto(waitingPhotos.value[1]!).catch(() => {})
  // The picture arrives, but the promise never settles: the app ends before an answer.
  vi.mocked(api.addMedia).mockImplementationOnce(() => put().then(() => new Promise(() => {})) as never)
  void sendPhoto(waitingPhotos.value[0]!)
  await vi.waitFor(() => expect(pictures.length).toBe(1))

  // Drops the loaded modules, so the next import begins with an empty outbox and an empty queue.
  vi.resetModules()
  const anew = await import('./outbox.ts')
  await anew.recallPhotos()
  expect(anew.waitingPhotos.value).toMatchObject([{ isSending: false }, { isSending: false }])
  // The first finds picture 1, which wasn't there before its earlier try, and isn't sent again.
  // The second then learns that 1 isn't its own and goes out as picture 2.
  for (const photo of anew.waitingPhotos.value) await anew.sendPhoto(photo)
  expect(pictures.length).toBe(2)
})
