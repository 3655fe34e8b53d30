/** What opens the app on a phone that has it. */
const SCHEME = 'lumora://'
/** Characters of an address that are shown. */
const LONGEST = 80

/** The address that somebody wanted, to be shown as text only; empty for whatever doesn't stay on this site. */
export function safeNextPath(query: string): string {
  const next = new URLSearchParams(query).get('next') ?? ''
  if (!next.startsWith('/') || next[1] === '/' || next.includes('\\')) return ''
  return next.length > LONGEST ? `${next.slice(0, LONGEST)}…` : next
}

/** Where the app opens: at somebody's profile, if that was wanted, else where it was left. */
export function appSchemeUrl(path: string): string {
  const id = path.match(/^\/profile\/([A-Za-z0-9_-]{6,64})\/?$/)?.[1]
  return id ? `${SCHEME}profile?id=${encodeURIComponent(id)}` : SCHEME
}

export function detectPlatform({
  userAgent,
  maxTouchPoints,
}: Pick<Navigator, 'userAgent' | 'maxTouchPoints'>) {
  if (/android/i.test(userAgent)) return 'android'
  // An iPad may say that it is a desktop.
  if (/iPad|iPhone|iPod/.test(userAgent) || (userAgent.includes('Macintosh') && maxTouchPoints > 1))
    return 'ios'
  return 'desktop'
}
