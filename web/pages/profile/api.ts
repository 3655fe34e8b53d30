import { service } from '#core/page/service.ts'
import type { MediaSample, OwnProfile, ProfileInterests } from '#core/records/profile.ts'
import { apiBase } from '#web/http/api-base.ts'
import { directPost, directRequest } from '#web/http/direct.ts'
import { ask } from '#web/settings/ask.ts'
import type { InterestList } from './state.ts'

function upload(path: string, name: string, file: File) {
  const body = new FormData()
  body.append(name, file)
  return directRequest(path, { method: 'POST', body })
}

const profile = '/api/profile/me'
export const fetchProfile = () => service.get<OwnProfile>(profile)
export const sendProfile = (changes: Partial<Record<keyof OwnProfile, unknown>>) =>
  ask('PUT', profile, changes)

const interests = '/api/profile/interests/me'
export const fetchInterests = () => service.get<Partial<ProfileInterests> | null>(interests)
export const sendInterests = (lists: Partial<Pick<ProfileInterests, InterestList>>) =>
  ask('PUT', interests, lists)

/** Open to everybody: no token goes with it. */
export const fetchSamples = () => fetch(`${apiBase('local')}/api/profile/media-samples`)
const visual = '/api/profile/explorer-video'
export const sendVisual = ({ video_url, thumbnail_url }: MediaSample) =>
  directPost(visual, { video_url, thumbnail_url })
export const sendCover = (cover: File) => upload('/api/profile/explorer-cover', 'cover', cover)
export const removeVisual = () => directRequest(visual, { method: 'DELETE' })
