import { computed } from 'vue'
import { conversations } from '#core/chat/own-conversations.ts'
import { fetchDates } from '#core/dates/api.ts'
import { reading } from '#core/page/reading.ts'
import { fetchNearby } from '#core/parties/api.ts'
import { activitiesOf, type ComingDate, nextDateOf } from './cards.ts'

// What the page shows of other pages. No part suffers when another one fails.

/** Where parties are looked for while nobody knows where the person is. */
const SOMEWHERE = { latitude: 40.7128, longitude: -74.006 }
const RADIUS_MILES = 30.0

export const recentActivity = computed(() => activitiesOf(conversations.value.value ?? []))

export const comingDates = reading<ComingDate[]>(() => fetchDates(false))
export const nextDate = computed(() => nextDateOf(comingDates.value.value ?? []))

export const nearbyParties = reading(async () => {
  const place = (await window.ProfileCache?.getUserLocation()) ?? SOMEWHERE
  return fetchNearby({ ...place, radius_miles: RADIUS_MILES })
})
