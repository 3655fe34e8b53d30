import { ofConversation } from '../of-conversation.ts'

/** What stands above the composer: one at a time. */
export const trays = ofConversation(() => ({ open: null as 'gift' | 'schedule' | null }))

export const closeTray = () => {
  trays.open = null
}
/** After a late answer, another one may be in use. */
export function endTray(tray: 'gift' | 'schedule') {
  if (trays.open === tray) closeTray()
}
const toggle = (tray: 'gift' | 'schedule') => {
  trays.open = trays.open === tray ? null : tray
}
export const toggleGiftTray = () => toggle('gift')
export const toggleScheduleTray = () => toggle('schedule')
