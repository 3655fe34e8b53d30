import type { RouteName } from './route-table.ts'

/** What a screen will be for, as long as it isn't built. A built screen's line can go. */
export const placeholderTexts: Partial<Record<RouteName, [name: string, purpose: string, icon: string]>> = {
  gifts: ['Gifts', 'Your coins and the gifts you can send', 'redeem'],
  'gift-history': ['Gift history', 'Gifts that you sent and received', 'redeem'],
}
