import { useBrowser } from '../native/in-app-browser.ts'

/** The site's page for a new password. The mail's link leads there, and phones open the app in its place. */
const NEW_PASSWORD = `${__SITE_ORIGIN__}/password-reset/reset`

/** A phone may report the link that started the app a second time. */
const handled = new Set<string>()
/** Failures look alike, and each has to be told; a mail's link is tapped until the new password is set. */
const isRepeatable = (host: string) => host === 'oauth-error' || host === 'reset-password'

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
    if (!host || handled.has(address)) return
    if (!isRepeatable(host)) handled.add(address)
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
