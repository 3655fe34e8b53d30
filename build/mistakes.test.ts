/*
 * Runs mistakesIn first on the real pages, which must give no complaint, and then on copies of the
 * landing page that each break one rule.
 */
import { expect, test } from 'vitest'
import { type PageEntry, pageEntries } from './entries.ts'
import { mistakesIn } from './mistakes.ts'

const ready = ['css/site.css', 'js/shared/vendor/vue.js', 'js/shared/vendor/socket.io.js']

test('names that lead nowhere and files that would overwrite each other are told', async () => {
  const pages = await pageEntries()
  expect(mistakesIn(pages, ready)).toEqual([])

  const landing = pages.find(({ page }) => page.address === '/')!
  const copy = (name: string, page: Partial<PageEntry['page']> = {}): PageEntry => ({
    ...landing,
    folder: `web/pages/${name}`,
    js: `js/${name}`,
    css: `css/${name}`,
    page: { ...landing.page, address: `/${name}/`, ...page },
  })
  // One copy for each kind of mistake: a style sheet's address already in use, a misspelt module,
  // and an alias that belongs to the landing page.
  const wrong = [
    copy('toast'),
    copy('a', { moreModules: ['shared/utils/tosat'] }),
    copy('b', { aliases: ['/'] }),
  ]
  expect(mistakesIn([...pages, ...wrong], ready)).toEqual([
    'web/pages/toast: /css/toast.css is taken by web/toast/toast',
    'web/pages/a: there is no module "shared/utils/tosat"',
    'web/pages/b: /index.html is taken by web/pages/landing',
  ])
  // Its pictures lie in the same folder, but it claims them for another page.
  const twin = { ...copy('twin'), folder: './web/pages/landing' }
  // Each shared picture gives a line of its own, so only the first is compared.
  expect(mistakesIn([...pages, twin], ready)[0]).toMatch(
    /^.*: \/pictures\/\w+\.svg is taken by web\/pages\/landing$/,
  )
  // With no pages, the module sets cause complaints too, hence toContain rather than toEqual.
  expect(mistakesIn([], ready, { 'js/a': 'web/no-such.ts' }, {})).toContain(
    'web/served.ts: there is no file web/no-such.ts',
  )
})
