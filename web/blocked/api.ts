import { segment } from '#core/text/segment.ts'
import { directRequest } from '#web/http/direct.ts'

const headers = { 'Content-Type': 'application/json' }
export const fetchBlocked = () => directRequest('/api/block', { headers })
export const removeBlock = (profileSecureId: string) =>
  directRequest(`/api/block/${segment(profileSecureId)}`, { method: 'DELETE', headers })
