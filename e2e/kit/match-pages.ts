import { existsSync } from 'node:fs'
import type { Browser, BrowserContext, Page } from '@playwright/test'
import { pageHtml } from '#build/html.ts'
import { OUT } from '#build/out.ts'
import { expect, type Local } from './fixtures.ts'

/** The smallest game: an empty page with the head of every game. A test plays it by the page's globals. */
const game = () =>
  pageHtml(
    {
      page: {
        address: '/games/line-battle/',
        title: 'A game',
        modules: 'game',
        moreModules: ['shared/utils/multiplayer-room'],
        ground: '#1a0b14',
        bodyClass: 'dark game',
      },
      folder: 'no-folder',
      kind: 'games',
      file: '',
      js: '',
      css: '',
    },
    path => existsSync(`${OUT}/site/${path}`),
  )

export async function openGame(context: BrowserContext, local: Local, query = ''): Promise<Page> {
  // A page that a test answers by itself counts as one from far away.
  await context.grantPermissions(['local-network-access'])
  const page = await context.newPage()
  await page.route('**/games/line-battle/*', route =>
    route.fulfill({ contentType: 'text/html', body: game() }),
  )
  await page.goto(`${local.site}/games/line-battle/${query}`)
  return page
}

export const openMatch = (local: Local, ...players: string[]) =>
  local.post<{ match_id: string }>('/local/match', { players, game: 'lines' })

/** Two people, each in a browser of their own, in the same match. */
export async function twoPlayers(browser: Browser, local: Local, ...players: [string, string]) {
  const { match_id } = await openMatch(local, ...players)
  const pages = players.map(async nickname => {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await local.signIn(context, nickname)
    return openGame(context, local, `?match=${match_id}`)
  })
  return Promise.all(pages) as Promise<[Page, Page]>
}

interface Duel {
  /** A name that makes the same game of it each time. */
  match_id?: string
  query?: string
  /** A small picture is drawn sooner. */
  viewport?: { width: number; height: number }
  /** What every throw of the dice shows. */
  luck?: number
}

/** Two people, each in a browser of their own, in a match of a real game. Their clocks are the test's to turn. */
export async function openDuel(browser: Browser, local: Local, game: string, duel: Duel = {}) {
  const { query = '', viewport = { width: 320, height: 480 }, luck, ...named } = duel
  const players = ['ana', 'ben']
  const { match_id } = await local.post<{ match_id: string }>('/local/match', { players, game, ...named })
  const pages = players.map(async nickname => {
    const context = await browser.newContext({ viewport })
    await local.signIn(context, nickname)
    const page = await context.newPage()
    await page.clock.install()
    if (luck !== undefined)
      await page.addInitScript(same => {
        Math.random = () => same
      }, luck)
    await page.goto(`${local.site}/games/${game}/?match=${match_id}${query}`)
    return page
  })
  return Promise.all(pages) as Promise<[Page, Page]>
}

/** The match knows both of them. */
export const bothJoined = (...pages: Page[]) =>
  Promise.all(pages.map(page => expect(page.locator('.mp-strip')).toContainText('READY')))
