import { shallowReactive } from 'vue'
import { useToast } from '#ui/useToast.ts'
import { sayFailed } from '#web/settings/say.ts'
import { account, forgetProfile, type LinkedProvider, linkedProviders, loadAccount } from './account.ts'
import { removeLink, startLink } from './api.ts'

const isProvider = (name: string): name is LinkedProvider => Object.hasOwn(linkedProviders, name)

/** Where a provider asks for consent: a browser may have kept its tab from opening. */
export const consents = shallowReactive<Partial<Record<LinkedProvider, string>>>({})
export const busyLinks = shallowReactive(new Set<LinkedProvider>())

async function work(provider: LinkedProvider, run: () => Promise<void>, refused: string) {
  if (busyLinks.has(provider)) return
  busyLinks.add(provider)
  try {
    await run()
  } catch (error) {
    sayFailed(error, refused)
  } finally {
    busyLinks.delete(provider)
  }
}

export const link = (provider: LinkedProvider) =>
  work(
    provider,
    async () => {
      const { authorize_url } = await startLink(provider)
      consents[provider] = authorize_url
      const tab = window.open(authorize_url, '_blank')
      // The provider's page has no business with this one.
      if (tab) tab.opener = null
    },
    `Failed to start ${linkedProviders[provider]} linking`,
  )

export const unlink = (provider: LinkedProvider) =>
  work(
    provider,
    async () => {
      await removeLink(provider)
      account[provider] = false
      delete consents[provider]
      forgetProfile()
      useToast().show(`${linkedProviders[provider]} account unlinked`, 'success')
    },
    `Failed to unlink ${linkedProviders[provider]}`,
  )

/** Tells how a link has ended that comes back to this page. */
export async function tellLinkResult() {
  const query = new URLSearchParams(location.search)
  const linked = query.get('linked')
  const failure = query.get('link_error')
  if (!linked && !failure) return
  // Said once.
  history.replaceState(history.state, '', location.pathname)
  const { show } = useToast()
  if (linked) {
    // Anybody can write a link to this page.
    if (!isProvider(linked)) return
    show(`${linkedProviders[linked]} account linked successfully`, 'success')
    forgetProfile()
    await loadAccount()
  } else if (failure!.includes('already_linked'))
    show('This account is already linked to another user', 'error')
  else show('Failed to link account', 'error')
}
