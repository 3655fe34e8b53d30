/*
 * Gives the text for a provider's reason, or the general one if it has none.
 */
import { providerErrorText } from '#core/errors/provider-error.ts'

export const errorMessageFor = (reason: string | null): string =>
  providerErrorText(reason) ?? providerErrorText('provider_error')!
