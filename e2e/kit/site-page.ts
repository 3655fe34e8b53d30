/*
 * Answers one address of a browser context with HTML put together on the spot. The route must be
 * set before a page goes there.
 */
import type { BrowserContext } from '@playwright/test'

const modules = ['config', 'auth', 'navigation', 'toast', 'api', 'profile-cache', 'sound', 'global-socket']

/** A page of the site with the shared modules and nothing else, for tests of the modules themselves. */
export async function sitePage(
  context: BrowserContext,
  address: string,
  { head = '', body = '', title = '', library = true } = {},
) {
  // The library stands first because plain script tags run in their order.
  const scripts = [...(library ? ['vendor/socket.io'] : []), ...modules.map(name => `utils/${name}`)]
  const html = `<!doctype html><html lang="en"><head><title>${title}</title>
<link rel="stylesheet" href="/css/site.css"><link rel="stylesheet" href="/css/global-socket.css">${head}</head>
<body>${body}
${scripts.map(name => `<script src="/js/shared/${name}.js"></script>`).join('\n')}
</body></html>`
  const wanted = new URL(address)
  // Origin and path alone are compared, so a query does not matter, and scripts and styles are not
  // caught here.
  await context.route(
    url => url.origin === wanted.origin && url.pathname === wanted.pathname,
    route => route.fulfill({ contentType: 'text/html', body: html }),
  )
}
