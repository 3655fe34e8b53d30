/*
 * Wraps the backend calls for the signed-in person's profile, interests and discovery visual, all
 * through one client. Reads of lists turn an empty reply into an empty list, so callers needn't
 * check. Saving the profile also hands over a check that reads it again and compares just the
 * fields that were sent.
 */
import { unlessDone } from '#core/errors/unless-done.ts'
import type { DiscoveryVisual, MediaSample, OwnProfile, ProfileInterests } from '#core/records/profile.ts'
import { changedFields } from '#core/settings/changed-fields.ts'
import { pictureOnly } from '#ui/images.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

/** The signed-in person's own profile as it is now; `useProfile` has the one that the screens share. */
export const fetchOwnProfile = () => api.get<OwnProfile | null>('/api/profile/me')

/** Changes the given fields and leaves the others as they are. */
export const saveOwnProfile = (changes: Partial<Omit<OwnProfile, 'gender'> & { gender: string | null }>) =>
  unlessDone(
    () => api.put('/api/profile/me', changes),
    async () => !Object.keys(changedFields(changes, (await fetchOwnProfile()) ?? {})).length,
  )

/**
 * An empty reply and one without interests both give an empty list; a failed request still
 * rejects.
 */
export async function fetchInterests(): Promise<string[]> {
  const reply = await api.get<Partial<ProfileInterests> | null>('/api/profile/interests/me')
  return reply?.interests ?? []
}
export const saveInterests = (interests: string[]) => api.put('/api/profile/interests/me', { interests })

/**
 * Anything but an array counts as no samples.
 */
export async function fetchVisuals(): Promise<MediaSample[]> {
  const reply = await api.get<MediaSample[] | null>('/api/profile/media-samples')
  return Array.isArray(reply) ? reply : []
}
/**
 * Sends just the two addresses, not the rest of the sample.
 */
export const chooseVisual = ({ video_url, thumbnail_url }: MediaSample) =>
  api.post<DiscoveryVisual | null>('/api/profile/explorer-video', { video_url, thumbnail_url })
export async function uploadCover(picture: File) {
  const form = new FormData()
  // The picture is prepared first, so if that fails nothing is uploaded.
  form.append('cover', await pictureOnly(picture))
  return api.upload<DiscoveryVisual | null>('/api/profile/explorer-cover', form)
}
export const removeVisual = () => api.del<null>('/api/profile/explorer-video')
