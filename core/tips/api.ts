/*
 * Reads and stores which tips were dismissed; a reply without a list counts as none.
 */
import { LATER, service } from '../page/service.ts'

export const fetchDismissedTips = async () =>
  (await service.get<{ tip_keys?: string[] }>('/api/education/dismissed-tips')).tip_keys ?? []
export const sendDismissedTip = (tip_key: string) =>
  service.post('/api/education/dismiss', { tip_key }, LATER)
