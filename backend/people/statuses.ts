/*
 * Holds the catalogue of statuses by category, written as plain text and parsed once on load.
 * `sampleStatuses` shuffles the names of all categories together with a picker seeded by the user
 * id, and keeps the first few.
 */
import type { FindMeStatusCatalog } from '#core/records/find-me.ts'
import { picker } from '../portraits/looks.ts'
import type { Person } from '../world.ts'

const list = (text: string) =>
  text.split('\n').flatMap(line => {
    // The first space parts emoji from name, so "🎲 Board games" gives the name "Board games". A
    // line that doesn't match, like the empty one after the opening backtick, is dropped.
    const [, emoji, name] = line.trim().match(/^(\S+) (.+)$/) ?? []
    return emoji && name ? { name, emoji } : []
  })

/** What people say they are open to, by category. */
export const statuses: FindMeStatusCatalog = {
  'Up for a game': list(`
    🎮 Quick game
    ♟️ Chess
    🎲 Board games
    🎱 Pool
    🧠 Pub quiz
    🏓 Table tennis`),
  'Out and about': list(`
    🚶 A walk
    🏃 Running
    🚲 Cycling
    🥾 Hiking
    🏖️ By the water
    🛼 Skating`),
  'Food and drink': list(`
    ☕ Coffee
    🍜 Noodles
    🧋 Bubble tea
    🥐 Breakfast
    🍷 A glass of wine
    👩‍🍳 Cooking together`),
  'Music and stage': list(`
    🎤 Karaoke
    💃 Dancing
    🎸 Live music
    🎬 Cinema
    🎭 Theatre`),
  'Taking it slow': list(`
    📚 Bookshops
    🖼️ Museums
    🐕 Dogs to walk
    🧶 Crafts
    ✏️ Drawing in a café`),
}

const names = Object.values(statuses).flatMap(category => category.map(({ name }) => name))

/** What somebody of the sample people carries; the same at every start. */
export function sampleStatuses({ user_id }: Person): string[] {
  const pick = picker(user_id + 31)
  return pick.order(names).slice(0, pick.number(1, 6))
}
