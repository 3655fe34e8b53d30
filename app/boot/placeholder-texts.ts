import type { RouteName } from './route-table.ts'

/** What a screen will be for, as long as it isn't built. A built screen's line can go. */
export const placeholderTexts: Partial<Record<RouteName, [name: string, purpose: string, icon: string]>> = {
  games: ['Games', 'Play with people you like', 'sports_esports'],
  'games-catalog': ['All games', 'Every game there is', 'apps'],
  findme: ['FindMe', 'See who is around and wants to play', 'location_on'],
  parties: ['Parties', 'Meet people at parties and events', 'explore'],
  gifts: ['Gifts', 'Your coins and the gifts you can send', 'redeem'],
  'gift-history': ['Gift history', 'Gifts that you sent and received', 'redeem'],
  live: ['Live', 'Watch people who are live now', 'cell_tower'],
  'go-live-setup': ['Go live', 'Set up your own live session', 'cell_tower'],
  'go-live-audience': ['Audience', 'Choose who can watch you', 'visibility'],
  'go-live-review': ['Review', 'A last look before you go live', 'fact_check'],
  'go-live-summary': ['Live summary', 'How your live session went', 'cell_tower'],
  'rose-leaderboard': ['Rose leaderboard', 'Who received the most roses', 'local_florist'],
}
