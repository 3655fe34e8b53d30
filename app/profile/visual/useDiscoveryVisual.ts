/*
 * Lets a person choose a sample clip, upload a cover or remove either, and keeps the profile in
 * step. Each action goes through `change`, which can settle a lost answer by reading the profile,
 * and then through `hold`, which writes the result to the cached profile and tells the person. The
 * `video` and `still` handed out are computed from that profile, so they follow without a copy of
 * their own. Results and errors that arrive after the session has changed are dropped.
 */
import { computed, ref, shallowRef } from 'vue'
import { unclearOr } from '#core/errors/unclear.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import { reading } from '#core/page/reading.ts'
import { chooseVisual, fetchOwnProfile, fetchVisuals, removeVisual, uploadCover } from '#core/profile/api.ts'
import { LARGEST_PICTURE } from '#core/profile/send-photo.ts'
import type { DiscoveryVisual, MediaSample } from '#core/records/profile.ts'
import { pictureOnly } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../../native/haptics.ts'
import { sameSession } from '../../session/same-session.ts'
import { friendlyError } from '../../session/useApi.ts'
import { useProfile } from '../../session/useProfile.ts'

/** What plays on the person's card in the explorer, and the sheet to choose it from. */
export function useDiscoveryVisual() {
  const { show } = useToast()
  const { notification } = useHaptics()
  const { profile, invalidateCache } = useProfile()
  const isMine = sameSession()

  const isPicking = ref(false)
  const samples = reading(() => fetchVisuals())
  const selected = shallowRef<MediaSample>()
  const isBusy = ref(false)
  const isUploading = ref(false)

  async function open() {
    isPicking.value = true
    // Samples are read once and kept; an empty or failed reading is tried again at the next
    // opening.
    if (!samples.value.value?.length) await samples.read()
  }

  /** Where the answer got lost, the profile tells what is, in its place. */
  async function change(
    send: () => Promise<DiscoveryVisual | null>,
    isSo: (now: DiscoveryVisual) => boolean,
  ) {
    // Filled by the check below as a side effect, so the profile that proved the change can also
    // serve as its result.
    let now: DiscoveryVisual | null = null
    const reply = await unlessDone(send, async () => {
      now = await fetchOwnProfile()
      // Without a profile nothing is proved, and the change doesn't count as done.
      return !!now && isSo(now)
    })
    // `reply` comes first; `now` steps in only where there is none.
    return reply ?? now
  }

  function hold(visual: DiscoveryVisual | null, said: string) {
    // Both fields are always written, missing ones as null: choosing a clip without a cover clears
    // the old cover, and `hold(null, …)` clears both.
    const { explorer_video_url = null, explorer_video_thumbnail_url = null } = visual ?? {}
    invalidateCache({ explorer_video_url, explorer_video_thumbnail_url })
    void notification('success')
    show(said, 'success')
  }
  // Forgets the selection too, so the sheet opens next time with nothing chosen.
  function endPicking() {
    isPicking.value = false
    selected.value = undefined
  }

  async function choose() {
    // Kept for the whole run: `selected` may change while the request is under way, and the check
    // must compare with what was sent.
    const { value: sample } = selected
    // `choose` and `remove` share this flag, so neither starts while the other is running. Uploads
    // have one of their own.
    if (!sample || isBusy.value) return
    isBusy.value = true
    try {
      const visual = await change(
        () => chooseVisual(sample),
        now => now.explorer_video_url === sample.video_url,
      )
      if (!isMine()) return
      hold(visual, 'Explorer visual saved')
      endPicking()
    } catch (error) {
      if (isMine()) show(unclearOr(error, 'Could not save changes. Please try again.'), 'error')
    } finally {
      isBusy.value = false
    }
  }

  async function upload(picture: File) {
    if (isUploading.value) return
    if (!picture.type.startsWith('image/')) return show('Please select an image', 'error')
    if (picture.size > LARGEST_PICTURE) return show('Image must be under 5MB', 'error')
    isUploading.value = true
    try {
      // The address of the new cover can't be known beforehand, so success is recognised by a
      // change. It has to be noted before sending: if it was '/a' and the profile now says '/b',
      // the upload went through.
      const before = profile.value?.explorer_video_thumbnail_url
      const visual = await change(
        async () => uploadCover(await pictureOnly(picture)),
        ({ explorer_video_thumbnail_url: now }) => !!now && now !== before,
      )
      if (!isMine()) return
      hold(visual, 'Discovery visual saved')
      // Reached only after success; on an error the sheet stays open and the selection is kept for
      // another try.
      endPicking()
    } catch (error) {
      if (!isMine()) return
      void notification('error')
      // `friendlyError` supplies the text that `unclearOr` gets as its second argument.
      show(unclearOr(error, friendlyError(error, 'Could not upload that image. Please try again.')), 'error')
    } finally {
      isUploading.value = false
    }
  }

  async function remove() {
    if (isBusy.value) return
    isBusy.value = true
    try {
      // The result isn't needed: once this returns without an error, both fields are to be null.
      await change(
        () => removeVisual(),
        now => !now.explorer_video_url && !now.explorer_video_thumbnail_url,
      )
      if (isMine()) hold(null, 'Explorer visual removed')
    } catch (error) {
      if (isMine()) show(unclearOr(error, 'Could not remove visual'), 'error')
    } finally {
      isBusy.value = false
    }
  }

  return {
    video: computed(() => profile.value?.explorer_video_url),
    still: computed(() => profile.value?.explorer_video_thumbnail_url),
    isPicking,
    samples,
    selected,
    isBusy,
    isUploading,
    open,
    choose,
    upload,
    remove,
  }
}
export type OwnVisual = ReturnType<typeof useDiscoveryVisual>
