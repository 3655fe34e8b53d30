/*
 * Lets the steps written for a phone run on the website, in a wide window. Signing in and out,
 * starting anew and opening an address are replaced, while pressing buttons, insisting and moving
 * the clock are inherited. `of` prepares the context first, then opens a page and signs in on it.
 */
import type { Browser } from '@playwright/test'
import { beginAs } from '#build/begin-as.ts'
import { answerCookies, expect, type Local } from '../../kit/fixtures.ts'
import { Phone } from './phone.ts'

/** The same at a desk, where somebody uses the site. */
export class Desk extends Phone {
  static override async of(owner: string, browser: Browser, local: Local) {
    const context = await browser.newContext({ viewport: { width: 1280, height: 800 } })
    await answerCookies(context)
    await context.clock.install()
    await beginAs(context)
    await context.addInitScript(() => localStorage.setItem('edu_dismissed', '["first_discovery"]'))
    const desk = new Desk(owner, context, local)
    // Has to come before `signIn`, which needs the page that this creates.
    await desk.startAnew()
    await desk.signIn(owner)
    return desk
  }

  override async signIn(nickname: string) {
    const { email, password } = await this.local.person(nickname)
    await this.open('/auth/login/')
    await this.page.getByLabel('Email').fill(email)
    const field = this.page.getByLabel('Password', { exact: true })
    await field.fill(password)
    await field.press('Enter')
    await this.page.waitForURL('**/home/')
  }
  override async signOut() {
    // Steps compare this count before and after a deed to learn whether they must write something
    // again.
    this.signOuts++
    await this.open('/home/')
    await this.page.getByRole('button', { name: 'Your menu' }).click()
    await this.page.getByRole('menuitem', { name: 'Log out' }).click()
    const isOut = this.page.getByRole('link', { name: 'Get the app' })
    // Where something hasn't gone out yet.
    const question = this.page.getByRole('dialog', { name: 'Log Out?' })
    // `isVisible` answers at once without waiting, so one of the two outcomes has to be on the
    // screen before it is asked.
    await expect(isOut.or(question)).toBeVisible()
    if (await question.isVisible()) await question.getByRole('button', { name: 'Log Out' }).click()
    await expect(isOut).toBeVisible()
  }
  override async startAnew() {
    // On the first start there is no page to close yet.
    await this.page?.close()
    this.page = await this.context.newPage()
    const match = this.page.getByRole('dialog', { name: "It's a Match!" })
    await this.page.addLocatorHandler(match, () => this.page.keyboard.press('Escape'))
    await this.page.goto(this.local.site)
  }
  /**
   * Loads the address in the page that is there, without the blank page in between that a phone
   * needs.
   */
  override async open(address: string) {
    await this.page.goto(this.local.site + address)
  }
}
