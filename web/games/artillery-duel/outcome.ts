import type { Battle } from './battle.ts'

/** Above 0 the own player has won. On equal health it counts who has done more damage. */
export const leadOf = ({ tanks: { host, rival } }: Battle) =>
  host.hp - rival.hp || host.dmgDealt - rival.dmgDealt

export function resultWords(battle: Battle): [title: string, line: string] {
  const { host, rival } = battle.tanks
  const lead = leadOf(battle)
  if (lead > 0) return ['VICTORY!', rival.hp ? 'You out-gunned the rival.' : 'Enemy tank obliterated.']
  if (!lead) return ['STALEMATE', 'Both tanks crippled — dead even.']
  return ['DEFEATED', host.hp ? 'The rival had more left in the tank.' : 'Your tank is a smoking wreck.']
}
