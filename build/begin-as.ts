import type { BrowserContext } from '@playwright/test'

interface Tokens {
  access_token: string
  refresh_token: string
}

/** Makes every page of this context start as somebody who has been here before; with tokens, signed in as that person. */
export const beginAs = (context: BrowserContext, tokens?: Tokens) =>
  context.addInitScript(given => {
    // An init script runs at every load; only the first one may put the tokens in place.
    if (window !== window.top || localStorage.getItem('seeded')) return
    localStorage.setItem('seeded', '1')
    localStorage.setItem('lu_launched_before', '1')
    if (!given) return
    localStorage.setItem('jwt', given.access_token)
    localStorage.setItem('refresh_token', given.refresh_token)
    localStorage.setItem('onboarding_completed', '1')
    localStorage.setItem('edu_dismissed', '["safety_primer"]')
  }, tokens)
