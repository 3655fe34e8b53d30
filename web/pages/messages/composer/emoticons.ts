/** Each as it begins a word: what follows it doesn't matter. */
const EMOTICON_MAP: readonly [RegExp, string][] = [
  [/^:-?\)+/, '😊'],
  [/^:-?\(+/, '☹️'],
  [/^:D/, '😀'],
  [/^;-?\)+/, '😉'],
  [/^<3/, '❤️'],
  [/^:p/i, '😛'],
]

/** An emoticon that became an emoji. */
export interface EmoticonConversion {
  original: string
  emoji: string
  /** Milliseconds since the epoch. */
  composedAt: number
}
/** An emoticon that its writer wanted back, and where it begins. */
export interface KeptEmoticon {
  original: string
  at: number
}

/** The text with its emoticons as emoji, but for those that were wanted back, and the last one that was changed. */
export function applyEmoticonConversion(text: string, kept: readonly KeptEmoticon[] = []) {
  let lastConversion: EmoticonConversion | null = null
  let at = 0
  // Only a blank begins a word here, not a new line.
  const words = text.split(' ').map(word => {
    const isKept = kept.some(emoticon => emoticon.at === at)
    at += word.length + 1
    for (const [pattern, emoji] of isKept ? [] : EMOTICON_MAP) {
      const original = pattern.exec(word)?.[0]
      if (!original) continue
      lastConversion = { original, emoji, composedAt: Date.now() }
      return emoji + word.slice(original.length)
    }
    return word
  })
  return { text: words.join(' '), lastConversion: lastConversion as EmoticonConversion | null }
}

/** Where the emoticons that were wanted back stand after an edit. One that was changed itself counts no more. */
export function moveKept(kept: readonly KeptEmoticon[], before: string, after: string): KeptEmoticon[] {
  let same = 0
  while (same < before.length && before[same] === after[same]) same++
  const growth = after.length - before.length
  return kept
    .map(({ original, at }) => ({ original, at: at + original.length <= same ? at : at + growth }))
    .filter(({ original, at }) => after.startsWith(original, at))
}
