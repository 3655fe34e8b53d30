/*
 * Takes what is chosen in the chat, checks it and hands it to `sending`: files through `upload`,
 * places, GIFs and stickers through `sendChosen`. Photos come from the native camera where there
 * is one, otherwise from the shared file chooser, whose change event leads to `onFileSelected`.
 * Both ways meet in `sendFile`, which checks type and size. The connection is asked for before
 * anything is chosen, and problems are told in toasts.
 */
import { type Ref, ref } from 'vue'
import { underWay } from '#ui/under-way.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { CameraPermissionDeniedError, useCamera } from '../../native/camera.ts'
import { useGeolocation } from '../../native/geolocation.ts'
import { useHaptics } from '../../native/haptics.ts'
import { useConnectionState } from '../../realtime/useConnectionState.ts'
import type { ChatSending } from './useSending.ts'

const TYPES = new Set([
  'image/jpeg',
  'image/jpg',
  'image/png',
  'image/gif',
  'image/webp',
  'video/mp4',
  'video/webm',
  'video/quicktime',
  'application/pdf',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'text/plain',
  'application/zip',
  'application/x-zip-compressed',
])
/**
 * In bytes, 26,214,400. A file of exactly that size still passes.
 */
const LARGEST = 25 * 1024 * 1024
/** Milliseconds. */
const FIX = 5000

/**
 * The bounds themselves count: 90 passes for a latitude, 90.1 doesn't. `Number.isFinite` also
 * turns away strings, NaN and missing values.
 */
const isOn = (degrees: unknown, most: number) =>
  Number.isFinite(degrees) && Math.abs(degrees as number) <= most

interface Options {
  sending: ChatSending
  /** The input bar's file chooser. */
  chooser: () => HTMLInputElement | null | undefined
  isMenuOpen: Ref<boolean>
}

/** Everything but text that is chosen in the chat: photos, files, places, GIFs, stickers. */
export function useAttachments({ sending, chooser, isMenuOpen }: Options) {
  const { isConnected } = useConnectionState()
  const toast = useToast()
  const haptics = useHaptics()
  const camera = useCamera()
  const isLeft = useIsLeft()
  /** The next file can be looked at once. */
  const isViewOnce = ref(false)

  // Warns and answers in one, so callers only have to stop on false.
  function needConnection(warning: string): boolean {
    if (!isConnected.value) toast.show(warning, 'warning')
    return isConnected.value
  }

  /**
   * Asked for before something is chosen. What comes back from the camera then goes out as soon as it can: a phone puts
   * the app away for it, and the connection with that.
   */
  const canSendFiles = () => needConnection('Files need a live connection. Text messages will queue offline.')

  function choose(accept: string, capture?: string) {
    const input = chooser()
    if (!input || !canSendFiles()) return
    input.accept = accept
    // One input serves all choices. A `capture` left over from the camera would still apply when
    // the gallery is opened next.
    if (capture) input.setAttribute('capture', capture)
    else input.removeAttribute('capture')
    input.click()
  }

  async function photo(take: typeof camera.takePhoto, failure: string) {
    if (!canSendFiles()) return
    try {
      const { file } = await take({ quality: 80 })
      // Awaited inside the try, so a failure while sending is told here as well.
      await sendFile(file)
    } catch (error) {
      if (error instanceof CameraPermissionDeniedError)
        return toast.show('Camera access denied. Enable it in Settings.', 'error')
      const { message = '' } = error as Error
      // Closing the camera or the gallery is no failure and gets no toast. Both spellings occur,
      // "canceled" and "cancelled".
      if (/cancell?ed|no image picked/i.test(message)) return
      // A message of up to 80 characters is shown as it is. An empty or longer one gives way to
      // the general text.
      toast.show(message && message.length <= 80 ? message : failure, 'error')
    }
  }
  function openCamera() {
    isMenuOpen.value = false
    if (camera.isNative) void photo(camera.takePhoto, 'Failed to open camera')
    else choose('image/*', 'environment')
  }
  function openGallery() {
    isMenuOpen.value = false
    // Only the branch without a native camera offers videos, through the chooser.
    if (camera.isNative) void photo(camera.pickPhoto, 'Failed to open gallery')
    else choose('image/*,video/*')
  }
  function openFiles() {
    isMenuOpen.value = false
    choose('.pdf,.doc,.docx,.txt,.zip')
  }

  async function sendFile(file: File | undefined) {
    // Nothing chosen, nothing to say.
    if (!file) return
    if (!TYPES.has(file.type))
      return toast.show('File type not allowed. Use images, videos, PDFs, or documents.', 'error')
    if (file.size > LARGEST) return toast.show('File too large. Maximum size is 25 MB.', 'error')
    // This file takes the switch with it: whatever becomes of it says nothing about the next one.
    const fields = { message_type: 'file', ...(isViewOnce.value && { is_self_destruct: 'true' }) }
    isViewOnce.value = false
    const failure = 'Could not upload file. Please try again.'
    // The phone confirms only if the upload gives a truthy result.
    if (await sending.upload({ file, kind: 'file', content: `File: ${file.name}`, fields, failure }))
      void haptics.notification('success')
  }
  async function onFileSelected(event: Event) {
    const input = event.target as HTMLInputElement
    // The file is taken out before the input is emptied, which also empties its list of files.
    const [file] = input.files ?? []
    // Emptied, it tells of the same file again.
    input.value = ''
    await sendFile(file)
  }

  const locating = underWay<'here'>()
  function sendLocation() {
    // Without a connection the menu stays open behind the warning.
    if (!needConnection('Location sharing needs a live connection.')) return
    isMenuOpen.value = false
    return locating.run('here', shareHere)
  }
  async function shareHere() {
    toast.show('Finding your location…', 'info')
    // The search gets five seconds. Its result is looked at only after the check whether the chat
    // has been left, so leaving wins over a missing position.
    const position = await useGeolocation().getCurrentPosition({ timeout: FIX })
    // Whoever has left may have thought better of it, and finds nothing here to take back.
    if (isLeft()) return toast.show('Your location was not shared', 'info')
    if (!position)
      return toast.show('Could not get your location. Enable location access in Settings.', 'error')
    const { lat, lng } = position
    if (!isOn(lat, 90) || !isOn(lng, 180))
      return toast.show('Could not determine your location. Please try again.', 'error')
    // The place travels as JSON text in the content, with the same label each time.
    const content = JSON.stringify({ lat, lng, label: 'Shared Location' })
    await sending.sendChosen(
      'loc',
      { content, type: 'location' },
      'Could not share location. Please try again.',
    )
  }

  async function sendPicked(type: 'gif' | 'sticker', content: string, warning: string, failure: string) {
    // Empty content ends this silently, before the connection is asked for.
    if (!content || !needConnection(warning)) return
    void haptics.tap()
    await sending.sendChosen(type, { content, type }, failure)
  }

  return {
    isViewOnce,
    openCamera,
    openGallery,
    openFiles,
    onFileSelected,
    sendLocation,
    sendGif: (address: string) =>
      sendPicked(
        'gif',
        address,
        'GIFs need a live connection. Text messages will queue offline.',
        'Failed to send GIF',
      ),
    sendSticker: (sticker: string) =>
      sendPicked(
        'sticker',
        sticker,
        'Stickers need a live connection. Text messages will queue offline.',
        'Failed to send sticker',
      ),
  }
}
