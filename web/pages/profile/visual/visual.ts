/*
 * Chooses, uploads and removes what plays on the person's card in the explorer. All three send
 * through `change`, which can settle a lost answer by looking at the profile, and then hand the
 * outcome to `keep`, or to `sayFailed` if it failed. The flags in `state` keep a second request
 * from starting while one is under way. The samples are read when the picker opens, and the filter
 * works on the list already read.
 */
import { computed, shallowRef } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { reading } from '#core/page/reading.ts'
import { chooseVisual, fetchOwnProfile, fetchVisuals, removeVisual, uploadCover } from '#core/profile/api.ts'
import { LARGEST_PICTURE } from '#core/profile/send-photo.ts'
import type { DiscoveryVisual, MediaSample } from '#core/records/profile.ts'
import { pictureOnly } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { direct, openly } from '#web/http/direct.ts'
import { state } from '../state.ts'

/**
 * Must match the filter that `state` starts with, or the picker would open on an empty list.
 */
const ALL = 'All'
/** Also said of pictures that can't be read. */
const REFUSED = 'Could not upload that image. Please try again.'

export const samples = reading(() => fetchVisuals(openly))
/**
 * The set drops repeated categories. Until the samples are read, there is only `All`.
 */
export const categories = computed(() => [
  ALL,
  ...new Set(samples.value.value?.map(({ category }) => category)),
])
/**
 * Undefined until the samples have been read, which is different from an empty list.
 */
export const filteredSamples = computed(() =>
  samples.value.value?.filter(
    ({ category }) => state.sampleActiveFilter === ALL || category === state.sampleActiveFilter,
  ),
)

export function openSamplePicker() {
  state.samplePickerOpen = true
  document.body.classList.add('picker-open')
  // An empty or failed reading is tried again at the next opening; a filled list is kept.
  if (!samples.value.value?.length) void samples.read()
}

export function closeSamplePicker() {
  state.samplePickerOpen = false
  state.sampleSelected = null
  document.body.classList.remove('picker-open')
}

export const selectSample = (item: MediaSample) => {
  state.sampleSelected = item
}

/** Where the answer got lost, the profile tells what is, in its place. */
async function change(send: () => Promise<DiscoveryVisual | null>, isSo: (now: DiscoveryVisual) => boolean) {
  // Stays null unless the check below runs and fetches the profile.
  let now: DiscoveryVisual | null = null
  const reply = await unlessDone(send, async () => {
    now = await fetchOwnProfile()
    return !!now && isSo(now)
  })
  // The profile carries the same two address fields, so it can stand in for a missing reply.
  return reply ?? now
}

function sayFailed(error: unknown, refused: string, unreached: string) {
  // `Object` makes even null or undefined fit to be taken apart. A status means that the service
  // answered, so its own words may be shown; without one it was not reached.
  const { status, detail } = Object(error) as Partial<ApiErrorShape>
  useToast().show(status ? shortText(detail, refused) : unreached, 'error')
}

/**
 * Null empties both addresses, which is how a removal is shown.
 */
function keep(visual: Partial<DiscoveryVisual> | null, said: string) {
  state.currentExplorerVideoUrl = visual?.explorer_video_url ?? null
  state.currentExplorerVideoThumbnailUrl = visual?.explorer_video_thumbnail_url ?? null
  // The cached profile may still hold the visual from before.
  window.ProfileCache?.clearCache()
  useToast().show(said, 'success')
}

export async function confirmSample() {
  // Taken out once, so that choosing another sample during the wait changes neither what is sent
  // nor what is compared.
  const { sampleSelected, sampleSaving } = state
  if (!sampleSelected || sampleSaving) return
  state.sampleSaving = true
  try {
    const visual = await change(
      () => chooseVisual(sampleSelected, direct),
      now => now.explorer_video_url === sampleSelected.video_url,
    )
    keep(visual, 'Discovery visual saved')
    // Only after success: when saving fails, the picker stays open with the choice in it.
    closeSamplePicker()
  } catch (error) {
    sayFailed(error, 'Failed to save', 'Network error — could not save')
  } finally {
    state.sampleSaving = false
  }
}

export const coverFileInput = shallowRef<HTMLInputElement | null>(null)
export const pickOwnCover = () => coverFileInput.value?.click()

export async function handleCoverFileChange({ target }: Event) {
  const input = target as HTMLInputElement
  const file = input.files?.[0]
  // Otherwise the same file could not be chosen again.
  input.value = ''
  if (!file || state.coverUploading) return
  const { show } = useToast()
  if (!file.type.startsWith('image/')) return show('Please select an image', 'error')
  if (file.size > LARGEST_PICTURE) return show('Image must be under 5MB', 'error')
  state.coverUploading = true
  try {
    // Null stands for a picture that can't be read, which is told apart from a failed upload.
    const picture = await pictureOnly(file).catch(() => null)
    if (!picture) return show(REFUSED, 'error')
    // The new cover's address is not known beforehand, so a changed one is the sign that it
    // arrived: from null to `/c` counts, from `/c` to `/c` does not.
    const before = state.currentExplorerVideoThumbnailUrl
    const visual = await change(
      () => uploadCover(picture, direct),
      ({ explorer_video_thumbnail_url: now }) => !!now && now !== before,
    )
    keep(visual, 'Discovery visual saved')
    closeSamplePicker()
  } catch (error) {
    sayFailed(error, REFUSED, 'Network error — could not upload')
  } finally {
    state.coverUploading = false
  }
}

export async function removeExplorerVideo() {
  // Shares its flag with `confirmSample`, so that saving and removing never overlap.
  if (state.sampleSaving) return
  state.sampleSaving = true
  try {
    // Both addresses must be gone, since a cover can be there without a video.
    await change(
      () => removeVisual(direct),
      now => !now.explorer_video_url && !now.explorer_video_thumbnail_url,
    )
    keep(null, 'Discovery video removed')
  } catch (error) {
    sayFailed(error, 'Failed to remove video', 'Network error — could not remove video')
  } finally {
    state.sampleSaving = false
  }
}
