import { reactive } from 'vue'
import type { Party } from '#core/records/parties.ts'
import type { Activity, NextDate } from './cards.ts'

export const state = reactive({
  loading: true,
  /** Nobody is greeted before it is known who they are. */
  isKnown: false,
  userNickname: 'User',
  userEmail: '',
  userId: null as unknown,
  userAvatar: null as string | null,
  securityStatus: 'Verified' as 'Verified' | 'Pending Verification',
  welcomeMessage: 'Your universe is expanding. Start exploring to find meaningful connections!',
  recentActivity: [] as Activity[],
  nextDate: null as NextDate | null,
  nearbyParties: [] as Partial<Party>[],
  /** What could not be loaded, which isn't the same as having none. */
  failed: { page: false, activity: false, date: false, parties: false },
})
