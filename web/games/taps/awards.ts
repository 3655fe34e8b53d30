import { element, icon } from '#web/frame/dom.ts'

/** A title that somebody has earned. */
export interface Award {
  emoji: string
  title: string
  line: string
}

/** What is drawn in place of an emoji. */
const ICONS: Record<string, string> = {
  '🏆': 'trophy',
  '👑': 'crown',
  '⚔️': 'swords',
  '⚡': 'bolt',
  '🧠': 'psychology',
  '🚨': 'e911_emergency',
  '🎯': 'target',
  '💀': 'skull',
  '🐢': 'hourglass_bottom',
  '🤡': 'comedy_mask',
  '🎮': 'sports_esports',
  '😅': 'sentiment_stressed',
  '🔥': 'local_fire_department',
  '✨': 'auto_awesome',
  '👍': 'thumb_up',
  '😴': 'bedtime',
  '🥇': 'workspace_premium',
  '🥈': 'workspace_premium',
  '🥉': 'workspace_premium',
}

/** A drawn sign whose text is its emoji. */
export function sign(emoji: string) {
  const drawn = icon(ICONS[emoji] ?? 'star')
  drawn.role = 'img'
  drawn.ariaHidden = null
  drawn.ariaLabel = emoji
  return drawn
}

export const awardRow = ({ emoji, title, line }: Award) =>
  element('li', '', sign(emoji), element('b', '', title), element('span', '', line))

/** Milliseconds as seconds. */
export const seconds = (ms: number, decimals: number) => (ms / 1000).toFixed(decimals)
