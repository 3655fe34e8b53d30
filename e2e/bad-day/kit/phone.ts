import type { Browser, BrowserContext, Page } from '@playwright/test'
import { beginAs } from '#build/begin-as.ts'
import { expect, type Local, shortenSplash } from '../../kit/fixtures.ts'
import { place, start } from '../../kit/page-state.ts'

/** Milliseconds after which somebody gives up, for want of a button or of success. */
const PATIENCE = 60_000

/** One person's phone: the app on it comes and goes, what it keeps stays. */
export class Phone {
  page!: Page
  /** How often its owner has signed out. */
  signOuts = 0
  /** What its owner has meant to pay since the morning, in cents. */
  spent = 0
  constructor(
    readonly owner: string,
    readonly context: BrowserContext,
    protected readonly local: Local,
  ) {
    context.setDefaultTimeout(PATIENCE)
  }

  static async of(owner: string, browser: Browser, local: Local) {
    const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
    await shortenSplash(context)
    await context.addInitScript(() => sessionStorage.setItem('explorer_location_asked', '1'))
    await context.clock.install()
    await beginAs(context)
    // Tips for newcomers have been read.
    await context.addInitScript(() => localStorage.setItem('edu_dismissed', '["safety_primer"]'))
    const phone = new Phone(owner, context, local)
    await phone.startAnew()
    await phone.signIn(owner)
    return phone
  }

  async signIn(nickname: string) {
    const { email, password } = await this.local.person(nickname)
    await this.open('/#/login')
    await this.page.getByLabel('Email').fill(email)
    const field = this.page.getByLabel('Password', { exact: true })
    await field.fill(password)
    await field.press('Enter')
    await expect.poll(() => place(this.page)).toBe('#/explorer')
  }
  async signOut() {
    this.signOuts++
    await this.open('/#/settings')
    await this.button('Log Out').last().click()
    await this.page.getByRole('dialog', { name: 'Log Out?' }).getByRole('button', { name: 'Log Out' }).click()
    await expect.poll(() => place(this.page)).toBe('#/login')
  }

  /** The app ends without a word, and is opened again. */
  async startAnew() {
    await this.page?.close()
    this.page = await this.context.newPage()
    const match = this.page.getByRole('dialog', { name: "It's a Match!" })
    await this.page.addLocatorHandler(match, () => this.page.keyboard.press('Escape'))
    await start(this.page, this.local)
  }

  /** Goes to a screen. One that is open already is opened anew. */
  async open(address: string) {
    await this.page.goto('about:blank')
    await start(this.page, this.local, address)
  }

  /** So much later that the next thing its owner pays for is a new wish, not a second try. */
  later = () => this.context.clock.fastForward('05:01')

  button = (name: string | RegExp) => this.page.getByRole('button', { name, exact: true })

  /** Tries again whenever that can be done, as people do, until it is over. */
  async insist(attempt: () => Promise<unknown>, isOver: () => Promise<boolean>) {
    this.page.setDefaultTimeout(1000)
    await expect(async () => {
      if (!(await isOver())) await attempt().catch(() => {})
      expect(await isOver()).toBe(true)
    }).toPass({ timeout: PATIENCE })
    this.page.setDefaultTimeout(PATIENCE)
  }
}
