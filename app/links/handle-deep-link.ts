/** A phone may report the link that started the app a second time. */
const handled = new Set<string>()

/** Does what a link of the app's own scheme (`lumora://…`) asks for. */
export async function handleDeepLink(address: string): Promise<void> {
  // Failures look alike, and each has to be told.
  const isFailure = address.startsWith('lumora://oauth-error')
  if (handled.has(address) && !isFailure) return
  handled.add(address)
  if (address.startsWith('lumora://oauth-')) {
    const { followProviderLink } = await import('../signin/provider-link.ts')
    await followProviderLink(address)
  }
}
