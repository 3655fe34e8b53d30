import { LATER } from '#core/page/service.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export type QuickAction = 'decline' | 'game_decline'
/** Refuses an invitation without a screen. The token speaks for the person: nobody has to be signed in. */
export const takeQuickAction = (action: QuickAction, invitation_id: number, action_token: string) =>
  api.post('/api/notifications/quick-action', { action, invitation_id, action_token }, LATER)
