import type { Page } from '@playwright/test'

/** The backend does what it is asked next there, but its answer gets lost. */
export const loseAnswer = (page: Page, path: string) =>
  page.route(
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
    { times: 1 },
  )
