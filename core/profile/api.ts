import { LATER, service } from '../page/service.ts'
import type { ProfilePhoto } from '../records/profile.ts'
import { segment } from '../text/segment.ts'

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
