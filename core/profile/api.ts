import { unlessDone } from '../errors/unless-done.ts'
import { LATER, service, type Way } from '../page/service.ts'
import type {
  DiscoveryVisual,
  MediaSample,
  OwnProfile,
  ProfileInterests,
  ProfilePhoto,
} from '../records/profile.ts'
import { changedFields } from '../settings/changed-fields.ts'
import { segment } from '../text/segment.ts'

const PROFILE = '/api/profile/me'
/** The signed-in person's own profile as it is now. */
export const fetchOwnProfile = ({ get }: Way = service) => get<OwnProfile | null>(PROFILE)
export type ProfileChanges = Partial<Omit<OwnProfile, 'gender'> & { gender: string | null }>
/** Changes the given fields and leaves the others as they are. */
export const sendOwnProfile = (changes: ProfileChanges, { put }: Way = service) => put(PROFILE, changes)
/** The same, where the profile tells whether it was done after all. */
export const saveOwnProfile = (changes: ProfileChanges) =>
  unlessDone(
    () => sendOwnProfile(changes),
    async () => !Object.keys(changedFields(changes, (await fetchOwnProfile()) ?? {})).length,
  )

const INTERESTS = '/api/profile/interests/me'
export const fetchInterests = () => service.get<Partial<ProfileInterests> | null>(INTERESTS)
/** Replaces the given lists and leaves the others as they are. */
export const saveInterests = (lists: Partial<ProfileInterests>, { put }: Way = service) =>
  put(INTERESTS, lists)

/** Ready-made visuals to choose from, for everybody. */
export async function fetchVisuals({ get }: Pick<Way, 'get'> = service): Promise<MediaSample[]> {
  const reply = await get<MediaSample[] | null>('/api/profile/media-samples')
  return Array.isArray(reply) ? reply : []
}
const VISUAL = '/api/profile/explorer-video'
export const chooseVisual = ({ video_url, thumbnail_url }: MediaSample, { post }: Way = service) =>
  post<DiscoveryVisual | null>(VISUAL, { video_url, thumbnail_url })
export const removeVisual = ({ del }: Way = service) => del<null>(VISUAL)
export function uploadCover(picture: File, { upload }: Pick<typeof service, 'upload'> = service) {
  const form = new FormData()
  form.append('cover', picture)
  return upload<DiscoveryVisual | null>('/api/profile/explorer-cover', form)
}

const photos = '/api/profile/photos'
export type PhotoId = ProfilePhoto['id']

export const fetchOwnPhotos = async (): Promise<ProfilePhoto[]> =>
  (await service.get<{ photos?: ProfilePhoto[] } | null>(`${photos}/me`))?.photos ?? []
/** Without a word about `isPrimary`, the service decides. */
export function uploadPhoto(picture: File, isPrimary?: boolean) {
  const form = new FormData()
  form.append('photo', picture)
  if (isPrimary !== undefined) form.append('is_primary', String(isPrimary))
  return service.upload<ProfilePhoto | null>(`${photos}/me`, form)
}
export const makePrimary = (id: PhotoId) => service.put(`${photos}/${segment(id)}/primary`)
export const deletePhoto = (id: PhotoId) => service.del(`${photos}/${segment(id)}`)

/** For the distances that others see. Whether it is kept is the service's to decide: it knows the person's settings. */
export const saveLocation = (latitude: number, longitude: number) =>
  service.put('/api/profile/location', { latitude, longitude }, LATER)
