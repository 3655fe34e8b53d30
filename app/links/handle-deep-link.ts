import { useBrowser } from '../native/in-app-browser.ts'

/** A phone may report the link that started the app a second time. */
const handled = new Set<string>()

/** Does what a link of the app's own scheme (`lumora://…`) asks for. Never rejects: nobody could do anything about it. */
export async function handleDeepLink(address: string): Promise<void> {
  // Failures look alike, and each has to be told.
  const isFailure = address.startsWith('lumora://oauth-error')
  if (handled.has(address) && !isFailure) return
  handled.add(address)
  try {
    const { protocol, hostname, pathname, searchParams } = new URL(address)
    if (protocol !== 'lumora:') return
    // Older web views see no host in an address of a scheme that they don't know.
    const host = hostname || pathname.replace(/^\/\/|\/$/g, '')
    if (/^oauth-(callback|mfa|error)$/.test(host)) {
      const { followProviderLink } = await import('../signin/provider-link.ts')
      await followProviderLink(address)
    } else if (host.startsWith('oauth-')) await useBrowser().close()
    else {
      const { openLink } = await import('./open-link.ts')
      await openLink(host, name => searchParams.get(name) ?? '')
    }
  } catch (error) {
    console.warn('[Links]', error)
  }
}
