type Call = 'enqueue' | 'cancel' | 'heartbeat' | 'decline'

export const askQueue = <T>(call: Call, body: object): Promise<T> =>
  window.ApiUtils!.post<T>(`/api/games/findme/quick-match/${call}`, body)
