import { cut } from '../text/cut.ts'
import { LONGEST_TAG, MOST_TAGS } from './wish.ts'

/** The tags that stand in a field, between commas. Those that only differ in their letters' case are one. */
export function parseTags(text: string): string[] {
  const known = new Set<string>()
  return text
    .split(',')
    .map(piece => cut(piece.trim(), LONGEST_TAG))
    .filter(tag => tag && !known.has(tag.toLowerCase()) && known.add(tag.toLowerCase()))
    .slice(0, MOST_TAGS)
}
