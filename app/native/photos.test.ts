/*
 * Tests photos, copying and sharing over one fake phone. A photo's path runs from the choice on
 * the action sheet through the permission to the plugin, with a file input in the page as the way
 * out when the sheet hangs. The list of plugins decides what the phone seems to have, and the last
 * two tests rely on its being changed in order.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { CameraPermissionDeniedError, useCamera } from './camera.ts'
import { useClipboard } from './clipboard.ts'
import { useShare } from './share.ts'

const phone = vi.hoisted(() => ({
  plugins: ['Camera', 'ActionSheet', 'Clipboard', 'Share'],
  checkPermissions: vi.fn(),
  requestPermissions: vi.fn(),
  getPhoto: vi.fn(),
  showActions: vi.fn(),
  share: vi.fn(),
  write: vi.fn(),
}))
vi.mock('./phone.ts', () => ({
  isNative: () => true,
  hasPlugin: (name: string) => phone.plugins.includes(name),
  // Each plugin name gets the same object, so the functions of camera, sheet, clipboard and share
  // lie side by side in it.
  plugin: () => phone,
}))

// There are no pictures without a browser.
vi.mock('#ui/images.ts', () => ({
  // The fixed content lets a test see that the file went through this function, while name and
  // type are kept.
  pictureOnly: async ({ name, type }: File) => new File(['without its place'], name, { type }),
}))

const picture = 'data:image/png;base64,aGk='
beforeEach(() => {
  phone.getPhoto.mockResolvedValue({ dataUrl: picture, format: 'png' })
  // With the camera refused by default, a photo that still arrives shows that the library didn't
  // need it.
  phone.checkPermissions.mockResolvedValue({ camera: 'denied' })
})
afterEach(() => void vi.useRealTimers())

describe('a photo', () => {
  const { promptPhoto, takePhoto } = useCamera()
  // Index 0 is the camera and 1 the library; 2 and -1 both count as giving up.
  const choose = (index: number) => phone.showActions.mockResolvedValue({ index })

  it('comes from the library without the camera’s permission', async () => {
    choose(1)
    const { file, dataUrl } = await promptPhoto({ maxWidth: 1080 })
    expect([file.name, file.type, await file.text(), dataUrl]).toEqual([
      expect.stringMatching(/^photo_\d+\.png$/),
      'image/png',
      'without its place',
      picture,
    ])
    // Only the width comes from the caller here. Quality 90 and height 1920 must be filled in by
    // the code under test.
    expect(phone.getPhoto).toHaveBeenCalledWith(
      expect.objectContaining({ source: 'PHOTOS', quality: 90, width: 1080, height: 1920 }),
    )
  })

  it('needs the permission for the camera, and asks once', async () => {
    choose(0)
    await expect(promptPhoto()).rejects.toThrow(CameraPermissionDeniedError)
    // An open question leads to a request, and its "granted" lets the photo go on, where "denied"
    // above ended in the error.
    phone.checkPermissions.mockResolvedValue({ camera: 'prompt' })
    phone.requestPermissions.mockResolvedValue({ camera: 'granted' })
    expect((await takePhoto()).dataUrl).toBe(picture)
    // A check that fails by itself must not cost the person the photo.
    phone.checkPermissions.mockRejectedValue(new Error('odd phone'))
    expect((await takePhoto()).dataUrl).toBe(picture)
  })

  it.each([2, -1])('may be done without: %i', async index => {
    choose(index)
    await expect(promptPhoto()).rejects.toThrow('User cancelled photos app')
  })

  it('may take its time once its source is chosen', async () => {
    vi.useFakeTimers()
    choose(1)
    // The third argument of setTimeout is handed to resolve, so the photo arrives after a minute
    // of the fake clock.
    phone.getPhoto.mockReturnValue(
      new Promise(resolve => setTimeout(resolve, 60_000, { dataUrl: picture, format: 'png' })),
    )
    const photo = promptPhoto()
    await vi.advanceTimersByTimeAsync(60_000)
    expect((await photo).dataUrl).toBe(picture)
  })

  it('may take its time over the sheet, where the page can’t open a picker of its own', async () => {
    vi.useFakeTimers()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    phone.showActions.mockReturnValue(new Promise(resolve => setTimeout(resolve, 30_000, { index: 1 })))
    // Browsers throw this error when a picker is opened without a recent tap. The late answer of
    // the sheet must then still be used.
    HTMLInputElement.prototype.showPicker = () => {
      throw new DOMException('Needs a tap', 'NotAllowedError')
    }
    const photo = promptPhoto()
    await vi.advanceTimersByTimeAsync(30_000)
    expect((await photo).dataUrl).toBe(picture)
  })

  it('is picked in the page when the sheet hangs', async () => {
    vi.useFakeTimers()
    vi.spyOn(console, 'warn').mockImplementation(() => {})
    phone.showActions.mockReturnValue(new Promise(() => {}))
    HTMLInputElement.prototype.showPicker = vi.fn()
    // The expectation is attached before the clock moves, so the rejection finds a handler
    // whenever it comes.
    const closed = expect(promptPhoto()).rejects.toThrow('Cancelled')
    await vi.advanceTimersByTimeAsync(10_000)
    expect(document.querySelector('input')).toMatchObject({ type: 'file', accept: 'image/*' })
    document.querySelector('input')!.dispatchEvent(new Event('cancel'))
    await closed
    // The input must leave the page again, or the later lookups would find the old one.
    expect(document.querySelector('input')).toBeNull()
    // The next tap must not wait for the sheet again.
    const next = expect(promptPhoto()).rejects.toThrow('Cancelled')
    // The clock hasn't moved since the second call, so the input has to be there at once.
    document.querySelector('input')!.dispatchEvent(new Event('cancel'))
    await next
  })
})

it('a text that could not be copied is no copied text', async () => {
  const { copy } = useClipboard()
  phone.write.mockRejectedValue(new Error('full'))
  await expect(copy('x')).rejects.toThrow('full')
  // Without plugins the copy goes to the browser's clipboard, whose failure must reach the caller
  // too.
  phone.plugins = []
  const writeText = vi.fn().mockRejectedValue(new Error('not allowed'))
  vi.stubGlobal('navigator', { clipboard: { writeText } })
  await expect(copy('x')).rejects.toThrow('not allowed')
  // The next test needs the share plugin, which the emptied list no longer names.
  phone.plugins = ['Share']
})

it('shares in words, and tells whether anything was shared', async () => {
  const { shareTrustScore, shareParty, shareProfile } = useShare()
  const shared = () => phone.share.mock.lastCall![0]
  const failed = vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(await shareTrustScore(71, 'Established')).toBe(true)
  expect(shared().text).toMatch(/^I'm an Established member on Lumora with a trust score of 71\/100! /)
  await shareTrustScore(50, 'Trusted')
  expect(shared().text).toContain("I'm a Trusted member")
  await shareParty({ id: 7, title: 'Roof', location: 'Porto' })
  expect(shared()).toMatchObject({
    text: 'Join "Roof" on Lumora at Porto',
    url: 'https://lumora.example/parties?party=7',
  })
  // Without an id there is no party to point to, so the link is the bare site.
  await shareParty({ title: 'Roof' })
  expect(shared().url).toBe('https://lumora.example')
  await shareProfile({ nickname: 'Mia', bio: 'Hello' })
  expect(shared()).toMatchObject({ title: 'Check out Mia on Lumora', text: 'Mia: "Hello"' })

  // The rejection is a plain object with errorMessage, not an Error. Closing the sheet gives false
  // but logs nothing, while a real failure gives false and is logged.
  phone.share.mockRejectedValueOnce({ errorMessage: 'Share canceled' })
  expect(await shareTrustScore(1, 'New')).toBe(false)
  expect(failed).not.toHaveBeenCalled()
  phone.share.mockRejectedValueOnce(new Error('broken'))
  expect(await shareTrustScore(1, 'New')).toBe(false)
  expect(failed).toHaveBeenCalled()
})
