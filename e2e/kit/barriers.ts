import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'
import { atRest } from './page-state.ts'

/** What keeps people out of a page, or of a part of it. */
export async function barriers(page: Page, part?: string): Promise<string[]> {
  await atRest(page)
  // All frames are our own: the other mode opens a new page for each judgement, which takes longer than the judgement.
  const checks = new AxeBuilder({ page }).setLegacyMode()
  // The app has its own text sizes in place of the browser's zoom.
  checks.disableRules(['meta-viewport'])
  if (part) checks.include(part)
  const { violations } = await checks.analyze()
  return violations.map(
    ({ id, nodes }) =>
      `${id}: ${nodes.map(node => node.html.slice(0, 100) + node.any[0]?.message).join('\n')}`,
  )
}
