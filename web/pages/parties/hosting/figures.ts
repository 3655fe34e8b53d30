import { computed } from 'vue'
import { startOf } from '#core/parties/timing.ts'
import { state } from '../state.ts'

const hosted = () => state.partyMap.myParties.hosted_parties

export const manageTotalGuests = computed(() =>
  hosted().reduce((sum, { current_guests_count = 0 }) => sum + current_guests_count, 0),
)
/** Parties without a date are none of them. */
export const upcomingCount = (now = Date.now()): number =>
  hosted().filter(party => (startOf(party)?.getTime() ?? 0) >= now).length
