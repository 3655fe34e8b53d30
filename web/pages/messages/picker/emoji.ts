/**
 * Holds the picker's emoji and sticker packs, and searches both by keyword. The search is trimmed
 * and lowercased, and has to lie within a single keyword: "flower" finds the rose, but "rose
 * flower" finds nothing. Emoji come back by category, stickers as one list over all packs. The
 * stickers' words are those of the emoji table and a few more, so a sticker new to the packs needs
 * an entry in one of them.
 */
interface EmojiCategory {
  name: string
  /** Each with the words by which it is found. */
  emojis: readonly (readonly [emoji: string, keywords: string])[]
}
/**
 * The search is lowercased but the keywords aren't, so they have to be in lower case, with a comma
 * and one space between them.
 */
const emojiCategories: readonly EmojiCategory[] = [
  {
    name: 'Smileys',
    emojis: [
      ['😀', 'happy, smile, grin'],
      ['😊', 'smile, blush'],
      ['😁', 'grin, happy'],
      ['😂', 'laugh, joy, tears'],
      ['🤣', 'rofl, lol'],
      ['😍', 'love, crush, heart eyes'],
      ['😘', 'kiss, love'],
      ['🥰', 'love, hearts'],
    ],
  },
  {
    name: 'Hearts',
    emojis: [
      ['❤️', 'heart, love'],
      ['💕', 'hearts, love'],
      ['💗', 'heart, growing'],
      ['💖', 'sparkle, heart'],
      ['💘', 'cupid, love'],
      ['💝', 'gift, heart'],
      ['💞', 'hearts, revolving'],
      ['🌹', 'rose, flower, love'],
    ],
  },
  {
    name: 'Gestures',
    emojis: [
      ['👍', 'thumbs, up, ok'],
      ['👋', 'wave, hi, hello'],
      ['🙏', 'thanks, please, pray'],
      ['✌️', 'peace, victory'],
      ['🤞', 'fingers, crossed, luck'],
      ['💪', 'muscle, strong'],
      ['👏', 'clap, applause'],
      ['🙌', 'celebration, hands'],
    ],
  },
  {
    name: 'Celebration',
    emojis: [
      ['🎉', 'party, celebration'],
      ['🥂', 'champagne, toast, celebration'],
      ['✨', 'sparkle, stars'],
      ['🎊', 'confetti, party'],
      ['🌟', 'star, glow'],
      ['💫', 'dizzy, star'],
      ['🔥', 'fire, hot'],
      ['💎', 'diamond, gem, premium'],
    ],
  },
]

/**
 * The text may stand anywhere in a keyword, so "art" finds both heart and party.
 */
const isFound = (words: string, keywords: string) =>
  keywords.split(', ').some(keyword => keyword.includes(words))

/** The emoji one of whose keywords holds the text, by category. */
export function filteredEmojiCategories(search: string): readonly EmojiCategory[] {
  const words = search.trim().toLowerCase()
  // This is the table itself and not a copy, so callers mustn't change it.
  if (!words) return emojiCategories
  return emojiCategories
    .map(({ name, emojis }) => ({ name, emojis: emojis.filter(([, keywords]) => isFound(words, keywords)) }))
    .filter(({ emojis }) => emojis.length)
}

/**
 * A sticker may be in several packs, as 💎 is in the first and the last. The lists are split at
 * single spaces.
 */
export const stickerPacks = [
  { id: 'love', name: 'Love & Romance', stickers: '❤️ 💕 💗 😍 💌 🌹 💎 💘'.split(' ') },
  { id: 'celebration', name: 'Celebration', stickers: '🥂 🎉 ✨ 🎊 🌟 💫 🔥 🙏'.split(' ') },
  { id: 'flirty', name: 'Flirty', stickers: '😊 😘 😏 💋 👋 💅 🌸 🦋'.split(' ') },
  { id: 'premium', name: 'Lumora', stickers: '💎 🌹 ❤️ 🥂 😍 ✨ 💌 🌟'.split(' ') },
]

/** The words by which stickers are found: those of the emoji, and of what isn't among them. */
const stickerKeywords = new Map([
  ...emojiCategories.flatMap(({ emojis }) => emojis),
  ['💌', 'love, letter'],
  ['😏', 'smirk, flirt'],
  ['💋', 'kiss, lips'],
  ['💅', 'nails, polish'],
  ['🌸', 'flower, blossom'],
  ['🦋', 'butterfly'],
] as const)

/** The stickers of all packs that are called so. */
export function foundStickers(search: string): string[] {
  const words = search.trim().toLowerCase()
  // The set drops such repeats and keeps the order in which stickers first appear.
  const all = new Set(stickerPacks.flatMap(({ stickers }) => stickers))
  // Needs an entry for each sticker, since isFound would throw on undefined. An empty text lies
  // within any keyword, so it finds them all.
  return [...all].filter(sticker => isFound(words, stickerKeywords.get(sticker)!))
}
