import type { MediaSample, OwnProfile, ProfileInterests } from '#core/records/profile.ts'
import { segment } from '#core/text/segment.ts'
import { apiBase } from '#web/http/api-base.ts'
import { directPost, directRequest } from '#web/http/direct.ts'
import type { InterestList } from './state.ts'

const put = (path: string, body: unknown) =>
  directRequest(path, {
    method: 'PUT',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
function upload(path: string, name: string, file: File) {
  const body = new FormData()
  body.append(name, file)
  return directRequest(path, { method: 'POST', body })
}

export const sendProfile = (profile: Partial<Record<keyof OwnProfile, unknown>>) =>
  put('/api/profile/me', profile)

const interests = '/api/profile/interests/me'
export const fetchInterests = () => directRequest(interests)
export const sendInterests = (lists: Pick<ProfileInterests, InterestList>) => put(interests, lists)

const photos = '/api/profile/photos'
export const fetchPhotos = () => directRequest(`${photos}/me`)
export const sendPhoto = (photo: File) => upload(`${photos}/me`, 'photo', photo)
export const makePrimary = (id: unknown) =>
  directRequest(`${photos}/${segment(id)}/primary`, { method: 'PUT' })
export const removePhoto = (id: unknown) => directRequest(`${photos}/${segment(id)}`, { method: 'DELETE' })

/** Open to everybody: no token goes with it. */
export const fetchSamples = () => fetch(`${apiBase('local')}/api/profile/media-samples`)
const visual = '/api/profile/explorer-video'
export const sendVisual = ({ video_url, thumbnail_url }: MediaSample) =>
  directPost(visual, { video_url, thumbnail_url })
export const sendCover = (cover: File) => upload('/api/profile/explorer-cover', 'cover', cover)
export const removeVisual = () => directRequest(visual, { method: 'DELETE' })
