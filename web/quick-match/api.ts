type Call = 'enqueue' | 'cancel' | 'heartbeat' | 'decline'

/** Whoever leaves a queue or a match often leaves the page, too. */
const LAST = ['cancel', 'decline']

export const askQueue = <T>(call: Call, body: object): Promise<T> =>
  window.ApiUtils!.post<T>(`/api/games/findme/quick-match/${call}`, body, { keepalive: LAST.includes(call) })
