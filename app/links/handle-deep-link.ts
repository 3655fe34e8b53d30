import { useBrowser } from '../native/in-app-browser.ts'

/** The site's page for a new password. The mail's link leads there, and phones open the app in its place. */
const NEW_PASSWORD = `${__SITE_ORIGIN__}/password-reset/reset`

/** Milliseconds within which a phone may report the link that started the app a second time. Nobody taps so soon again. */
const REPEAT = 500
let last = { address: '', at: 0 }

function isRepeated(address: string): boolean {
  const before = last
  last = { address, at: performance.now() }
  return before.address === address && last.at - before.at < REPEAT
}

/** What a link is for; empty when it isn't for the app. */
function hostOf({ protocol, origin, hostname, pathname }: URL): string {
  if (origin + pathname.replace(/\/$/, '') === NEW_PASSWORD) return 'reset-password'
  if (protocol !== 'lumora:') return ''
  // Older web views see no host in an address of a scheme that they don't know.
  return hostname || pathname.replace(/^\/\/|\/$/g, '')
}

/** Does what a link asks for that the phone opens with the app. Never rejects: nobody could do anything about it. */
export async function handleDeepLink(address: string): Promise<void> {
  try {
    const url = new URL(address)
    const host = hostOf(url)
    if (!host || isRepeated(address)) return
    if (/^oauth-(callback|mfa|error)$/.test(host)) {
      const { followProviderLink } = await import('../signin/provider-link.ts')
      await followProviderLink(address)
    } else if (host.startsWith('oauth-')) await useBrowser().close()
    else {
      const { openLink } = await import('./open-link.ts')
      // The site's links keep secrets behind the `#`, where no server sees them.
      const hidden = new URLSearchParams(url.hash.slice(1))
      await openLink(host, name => url.searchParams.get(name) ?? hidden.get(name) ?? '')
    }
  } catch (error) {
    console.warn('[Links]', error)
  }
}
