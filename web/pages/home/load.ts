/*
 * Fills the shared state of the home page: first the person, from the profile and the token, then
 * three parts that load independently. Each part goes through `loadPart`, which keeps its failure
 * in `state.failed` instead of throwing, so callers can wait for all of them together.
 */
import type { OwnProfile } from '#core/records/profile.ts'
import { photoAddress } from '#web/person/avatar-address.ts'
import { storedToken } from '#web/session/tokens.ts'
import { fetchConversations, fetchDates, fetchNearbyParties, Refused } from './api.ts'
import { activitiesOf, nextDateOf } from './cards.ts'
import { state } from './state.ts'

/** Where parties are looked for while nobody knows where the person is. */
const SOMEWHERE = { latitude: 40.7128, longitude: -74.006 }
const RADIUS_MILES = 30.0

export function loadUserDataFromCache(profile: OwnProfile) {
  const claims = window.AuthUtils?.decodeToken(storedToken() ?? '')
  // The first claim that is there wins; without any, the id is null.
  state.userId = claims?.uid ?? claims?.user_id ?? claims?.sub ?? null
  // An empty name or email in the profile leaves what the state already holds.
  state.userNickname = profile.nick_name || state.userNickname
  state.userEmail = profile.email || state.userEmail
  state.securityStatus = profile.is_verified_identity === true ? 'Verified' : 'Pending Verification'
  if (profile.bio && profile.age)
    state.welcomeMessage = 'Your universe is expanding. You have new matches waiting for a connection today.'
  const photos = profile.photos ?? []
  // Without a photo marked as primary the first one serves. The address in the profile itself goes
  // before both.
  const photo = photos.find(({ is_primary }) => is_primary) ?? photos[0]
  state.userAvatar = photoAddress(profile.primary_photo_url || photo?.photo_url)
  // From here on, a later error no longer fails the whole page: `start` looks at this flag.
  state.isKnown = true
}

/** One part of the page. The others don't suffer when it fails, and the page says so in its place. */
async function loadPart(part: keyof typeof state.failed, what: string, load: () => Promise<void>) {
  // Without a token nothing is requested, and an earlier failure stays marked.
  if (!storedToken()) return
  state.failed[part] = false
  try {
    await load()
  } catch (error) {
    state.failed[part] = true
    // A refusal is marked like any other failure, but not logged.
    if (!(error instanceof Refused)) console.error(`Error loading ${what}:`, error)
  }
}

export const loadRecentActivity = () =>
  loadPart('activity', 'recent activity', async () => {
    state.recentActivity = activitiesOf(await fetchConversations())
  })

export const loadNextDate = () =>
  loadPart('date', 'next date', async () => {
    state.nextDate = nextDateOf(await fetchDates())
  })

export const loadNearbyPartiesData = () =>
  loadPart('parties', 'nearby parties', async () => {
    const place = (await window.ProfileCache?.getUserLocation()) ?? SOMEWHERE
    const { parties = [] } = await fetchNearbyParties({ ...place, radius_miles: RADIUS_MILES })
    state.nearbyParties = parties
  })
