import type { BrowserContext, Page } from '@playwright/test'

/** The backend does what it is asked there, but its answers get lost. */
export const loseAnswers = (where: Page | BrowserContext, path: string, options?: { times: number }) =>
  where.route(
    `**${path}`,
    async route => {
      // Node knows no names of our own.
      await route.fetch({
        url: route
          .request()
          .url()
          .replace(/\/\/[^:]+/, '//127.0.0.1'),
      })
      await route.abort()
    },
    options,
  )

/** Only the next one. */
export const loseAnswer = (page: Page, path: string) => loseAnswers(page, path, { times: 1 })
