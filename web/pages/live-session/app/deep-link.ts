/** Opens the session in the phone's app, which redeems the key by itself. */
export const deepLink = (id: string, key?: string) =>
  `lumora://live?sessionId=${encodeURIComponent(id)}${key ? `&k=${encodeURIComponent(key)}` : ''}`

export const isPhone = () => /iphone|ipad|android/i.test(navigator.userAgent)
