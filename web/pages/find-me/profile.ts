/*
 * Fills in the person's own name, facts and picture from the profile in the state, which has to be
 * loaded beforehand.
 */
import { initialOf } from '#core/find-me/people.ts'
import { avatarAddress } from '#web/person/avatar-address.ts'
import { byId, state } from './state.ts'

export function updateUserProfileSection() {
  const { nick_name, age, gender, primary_photo_url } = state.currentProfile ?? {}
  byId('userName')!.textContent = nick_name || 'You'
  byId('userMeta')!.textContent = [age, gender].filter(Boolean).join(', ')
  const photo = avatarAddress(primary_photo_url)
  const avatar = byId('userAvatar')!
  avatar.style.backgroundImage = photo ? `url("${photo}")` : ''
  // The initial stands in only when there is no photo behind it.
  avatar.textContent = photo ? '' : initialOf(nick_name, '')
}
