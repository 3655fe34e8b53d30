/*
 * Checks what useProfilePhoto tells the person and whether it uploads, for each answer that the
 * phone's photo prompt can give here. The prompt, the picture handling, the upload and the toasts
 * are stubs, so a pick runs through without a device.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { CameraPermissionDeniedError } from '../native/camera.ts'
import { useProfilePhoto } from './useProfilePhoto.ts'

const promptPhoto = vi.hoisted(() => vi.fn())
// Only useCamera is replaced; the error class stays the module's own.
vi.mock('../native/camera.ts', async load => ({
  ...(await load<object>()),
  useCamera: () => ({ isNative: true, promptPhoto }),
}))

// There are no pictures without a browser.
vi.mock('#ui/images.ts', async load => ({
  ...(await load<object>()),
  pictureOnly: async ({ name, type }: File) => new File(['without its place'], name, { type }),
}))

const upload = vi.fn()
const toasts: string[] = []
beforeEach(() => {
  toasts.length = 0
  upload.mockReset().mockResolvedValue({})
  vi.stubGlobal('ApiUtils', { upload, get: async () => ({ photos: [] }) })
  vi.stubGlobal('ToastUtils', { show: (text: string) => toasts.push(text) })
})

const picked = (type: string, size = 10) => {
  const file = new File(['x'], 'me', { type })
  // Lays a size over the file's own, so that no megabytes have to be made.
  Object.defineProperty(file, 'size', { value: size })
  return { file, dataUrl: `data:${type};base64,eA==` }
}

// A cancelled pick stays silent, while an unknown error is told. The limit is 5 * 1024 * 1024 =
// 5242880 bytes: exactly that many pass, one more is refused.
test.each([
  [new CameraPermissionDeniedError(), 'Camera access denied. Enable it in Settings.'],
  [new Error('User cancelled photos app'), undefined],
  [new Error('No image picked'), undefined],
  [new Error('Out of memory'), 'Failed to pick photo'],
  [picked('text/plain'), 'Please select an image'],
  [picked('image/png', 5 * 1024 * 1024 + 1), 'Image must be under 5MB'],
  [picked('image/png', 5 * 1024 * 1024), 'Photo uploaded'],
])('the phone answers %s', async (answer, told) => {
  promptPhoto.mockImplementation(async () => {
    if (answer instanceof Error) throw answer
    return answer
  })
  // Gives the composable an effect scope to run in, as there is no component.
  const photo = effectScope().run(useProfilePhoto)!
  await photo.pick()
  expect(toasts).toEqual(told ? [told] : [])
  expect(upload).toHaveBeenCalledTimes(told === 'Photo uploaded' ? 1 : 0)
})

test('a photo that could not be sent is asked for again', async () => {
  promptPhoto.mockResolvedValue(picked('image/png'))
  upload.mockRejectedValue(new Error('offline'))
  const photo = effectScope().run(useProfilePhoto)!
  photo.preview.value = '/photos/before.svg'
  await photo.pick()
  // The earlier picture does not come back either: the preview is empty after the failure.
  expect(photo.preview.value).toBeNull()
  expect(toasts).toEqual(['Failed to upload photo'])
})
