/*
 * Takes photos for one party from the camera to the server by way of the outbox. A new photo runs
 * from `pick` through `takePhoto` into `send`, and one that failed comes back to `send` when it is
 * tapped. Photos already waiting go out by themselves after the outbox is recalled and after each
 * reconnect. All these paths share `waitingPhotos`, whose `isHeld` and `isSending` marks decide
 * what is sent and what is said.
 */
import { computed } from 'vue'
import { LONGEST_SIDE } from '#ui/images.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { CameraPermissionDeniedError, useCamera } from '../../../native/camera.ts'
import { useHaptics } from '../../../native/haptics.ts'
import { useReconnect } from '../../../realtime/on-reconnect.ts'
import { useSay } from '../say.ts'
import { dropPhoto, recallPhotos, sendPhoto, takePhoto, type WaitingPhoto, waitingPhotos } from './outbox.ts'
import { type PhotoPlace, type Place, places } from './places.ts'

const KEPT = "Your photo isn't through yet. It's kept here: tap it to send it again."

/** Photos that somebody adds to a party. */
export function usePartyPhotos(party: number) {
  const camera = useCamera()
  const { tap, notification } = useHaptics()
  const { say } = useSay()
  const isLeft = useIsLeft()
  const waiting = computed(() => waitingPhotos.value.filter(photo => photo.party === party))

  /** What goes out by itself fails without a word: the photo still shows. */
  async function send(photo: WaitingPhoto, isByItself = false) {
    const place: Place = places[photo.place]
    try {
      await sendPhoto(photo)
      // It may have been there without an answer.
      place.shows(party).expire()
      void notification('success')
      say(place.sent, 'success')
    } catch (error) {
      // Looked up by id after the failure, to get the entry as it stands now. A photo that is no
      // longer listed counts as not refused.
      const isRefused = waitingPhotos.value.find(({ id }) => id === photo.id)?.isHeld
      if (isByItself && !isRefused) return
      void notification('error')
      if (isRefused) say(place.refusal(error), 'error')
      else say(KEPT, 'warning', 5000)
    }
  }
  function sendFresh() {
    // A held photo waits for `again`, as sending it unasked would repeat the refusal message.
    // Skipping those under way keeps a reconnect from sending a photo twice.
    for (const photo of waiting.value) if (!photo.isHeld && !photo.isSending) void send(photo, true)
  }
  void recallPhotos().then(() => isLeft() || sendFresh())
  useReconnect(sendFresh)

  async function pick(name: PhotoPlace) {
    const { quality, unpicked }: Place = places[name]
    const options = { quality, maxWidth: LONGEST_SIDE, maxHeight: LONGEST_SIDE }
    try {
      // A page in a browser can't ask where from: a story is about here and now.
      const isNow = name === 'story' && !camera.isNative
      // The `await` has to stay inside the `try`: a bare returned promise would reject past the
      // `catch`.
      return (await (isNow ? camera.takePhoto(options) : camera.promptPhoto(options))).file
    } catch (error) {
      const isRefused = error instanceof CameraPermissionDeniedError
      const isCancelled = /cancel|no image picked|no file/i.test(String(Object(error).message))
      const line = isRefused ? 'Camera access denied. Enable it in Settings > Lumora.' : unpicked
      // A denied camera is told even where the place has no `unpicked` line or the message also
      // reads like a cancel.
      if (!line || (isCancelled && !isRefused)) return
      void notification('error')
      say(line, 'error')
    }
  }

  return {
    waiting,
    isSending: (place: PhotoPlace) => waiting.value.some(photo => photo.place === place && photo.isSending),
    async add(place: PhotoPlace) {
      void tap()
      const file = await pick(place)
      if (!file) return
      if (place === 'media') say('Uploading photo...', 'info')
      await send(takePhoto(party, place, file))
    },
    again(photo: WaitingPhoto) {
      if (photo.isSending) return
      void tap()
      void send(photo)
    },
    drop(photo: WaitingPhoto) {
      void tap()
      dropPhoto(photo.id)
    },
  }
}
export type PartyPhotos = ReturnType<typeof usePartyPhotos>
