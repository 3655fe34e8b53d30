import { computed, shallowRef } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { unlessDone } from '#core/errors/unless-done.ts'
import type { DiscoveryVisual, MediaSample } from '#core/records/profile.ts'
import { pictureOnly } from '#ui/images.ts'
import { useToast } from '#ui/useToast.ts'
import { fetchProfile, fetchSamples, removeVisual, sendCover, sendVisual } from '../api.ts'
import { LARGEST_PICTURE } from '../photos/photos.ts'
import { state } from '../state.ts'

const ALL = 'All'

export const categories = computed(() => [ALL, ...new Set(state.samples.map(({ category }) => category))])
export const filteredSamples = computed(() =>
  state.samples.filter(
    ({ category }) => state.sampleActiveFilter === ALL || category === state.sampleActiveFilter,
  ),
)

export async function openSamplePicker() {
  state.samplePickerOpen = true
  document.body.classList.add('picker-open')
  if (state.samples.length || state.samplesLoading) return
  state.samplesLoading = true
  try {
    const reply = await fetchSamples()
    const samples: unknown = reply.ok ? await reply.json() : []
    state.samples = Array.isArray(samples) ? samples : []
  } catch {
    state.samples = []
  } finally {
    state.samplesLoading = false
  }
}

export function closeSamplePicker() {
  state.samplePickerOpen = false
  state.sampleSelected = null
  document.body.classList.remove('picker-open')
}

export const selectSample = (item: MediaSample) => {
  state.sampleSelected = item
}

async function refusalOf(reply: Response, otherwise: string) {
  const body: { detail?: unknown } | null = await reply.json().catch(() => null)
  return shortText(body?.detail, otherwise)
}

/** Where the answer got lost, the profile tells what is, in its place. */
async function change(send: () => Promise<Response>, isSo: (now: DiscoveryVisual) => boolean) {
  let now: DiscoveryVisual = {}
  const reply = await unlessDone(send, async () => {
    now = await fetchProfile()
    return isSo(now)
  })
  return reply ?? Response.json(now)
}

function keep(visual: Partial<DiscoveryVisual> | null, said: string) {
  state.currentExplorerVideoUrl = visual?.explorer_video_url ?? null
  state.currentExplorerVideoThumbnailUrl = visual?.explorer_video_thumbnail_url ?? null
  window.ProfileCache?.clearCache()
  useToast().show(said, 'success')
}

export async function confirmSample() {
  const { sampleSelected, sampleSaving } = state
  if (!sampleSelected || sampleSaving) return
  const { show } = useToast()
  state.sampleSaving = true
  try {
    const reply = await change(
      () => sendVisual(sampleSelected),
      now => now.explorer_video_url === sampleSelected.video_url,
    )
    if (!reply.ok) return show(await refusalOf(reply, 'Failed to save'), 'error')
    keep(await reply.json(), 'Discovery visual saved')
    closeSamplePicker()
  } catch {
    show('Network error — could not save', 'error')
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
    const refused = 'Could not upload that image. Please try again.'
    const picture = await pictureOnly(file).catch(() => null)
    if (!picture) return show(refused, 'error')
    const before = state.currentExplorerVideoThumbnailUrl
    const reply = await change(
      () => sendCover(picture),
      ({ explorer_video_thumbnail_url: now }) => !!now && now !== before,
    )
    if (!reply.ok) return show(await refusalOf(reply, refused), 'error')
    keep(await reply.json().catch(() => null), 'Discovery visual saved')
    closeSamplePicker()
  } catch {
    show('Network error — could not upload', 'error')
  } finally {
    state.coverUploading = false
  }
}

export async function removeExplorerVideo() {
  if (state.sampleSaving) return
  const { show } = useToast()
  state.sampleSaving = true
  try {
    const reply = await change(
      removeVisual,
      now => !now.explorer_video_url && !now.explorer_video_thumbnail_url,
    )
    if (!reply.ok) return show(await refusalOf(reply, 'Failed to remove video'), 'error')
    keep(null, 'Discovery video removed')
  } catch {
    show('Network error — could not remove video', 'error')
  } finally {
    state.sampleSaving = false
  }
}
