import { onScopeDispose, ref } from 'vue'
import { type Provider, providers } from '#core/look/provider-marks.ts'
import { useToast } from '#ui/useToast.ts'
import { useReturn } from '#web/frame/useReturn.ts'
import { startProvider } from './provider-start.ts'

/** The buttons that lead to a provider's sign-in, whose end leads to the given address. */
export function useProviderStart(returnTo: () => string) {
  const chosenProvider = ref<Provider | null>(null)
  let choice = new AbortController()

  async function oauth(provider: Provider) {
    // Only the last choice counts.
    choice.abort()
    choice = new AbortController()
    chosenProvider.value = provider
    if (await startProvider(provider, returnTo(), choice.signal)) return
    chosenProvider.value = null
    const text = `${providers[provider]} Sign In isn't available yet. Please use email or another provider.`
    useToast().show(text, 'info')
  }

  useReturn(() => {
    chosenProvider.value = null
  })
  onScopeDispose(() => choice.abort())
  return { chosenProvider, oauth }
}
