import { LATER, service } from '#core/page/service.ts'

type Call = 'enqueue' | 'cancel' | 'heartbeat' | 'decline'

/** Whoever leaves a queue or a match often leaves the page, too. */
const LAST = ['cancel', 'decline']

export const askQueue = <T>(call: Call, body: object): Promise<T> =>
  service.post<T>(
    `/api/games/findme/quick-match/${call}`,
    body,
    LAST.includes(call) ? { ...LATER, keepalive: true } : {},
  )
