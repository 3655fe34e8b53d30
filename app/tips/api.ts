/*
 * Reads and sends dismissed tips; a reply without `tip_keys` counts as an empty list.
 */
import { LATER } from '#core/page/service.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const fetchDismissedTips = async () =>
  (await api.get<{ tip_keys?: string[] }>('/api/education/dismissed-tips')).tip_keys ?? []
export const sendDismissedTip = (tip_key: string) => api.post('/api/education/dismiss', { tip_key }, LATER)
