/*
 * Offers moving pictures made from emoji in place of a GIF service. The emoji data is turned once
 * into a searchable list; findGifs picks from it, and drawGif draws one by its id as an animated
 * SVG.
 */
import data from 'emojibase-data/en/compact.json' with { type: 'json' }

interface Gif {
  id: string
  emoji: string
  title: string
  words: string
}

const PICTURE_GROUPS = [0, 1, 3, 4, 5, 6]
const gifs: Gif[] = data
  .filter(({ group }) => PICTURE_GROUPS.includes(group!))
  .map(({ hexcode, unicode, label, tags = [] }) => ({
    id: hexcode.toLowerCase(),
    emoji: unicode,
    title: label,
    words: ` ${[label, ...tags].join(' ')}`.toLowerCase(),
  }))
const byId = new Map(gifs.map(gif => [gif.id, gif]))

/** What others send now. */
const popular = [
  ...'😂😍🥰😘🎉👏🙈💃🕺🤗😎🥳👋😴🤔😱🙌🔥💯🤩😜🐶🐱🦊🐼🦄🐧🐢🦋🌹🌈🌙☕🍕🍩🍿🍷🥂🎸🎧🚀🎈🎁👑💌💘💋🤝💪🙏😅😭😇🤠🧐😏😉🤞👀',
]
/**
 * An emoji that the chosen groups lack is left out, not kept as a gap.
 */
const trending = popular.flatMap(emoji => gifs.find(gif => gif.emoji === emoji) ?? [])

export function findGifs(text = ''): Gif[] {
  const asked = text.toLowerCase().split(/\s+/).filter(Boolean)
  // Each asked word must begin a word of the label or tags, which the leading space ensures: "par"
  // finds "party" but not "spare". Blank text gives the trending list.
  return asked.length ? gifs.filter(({ words }) => asked.every(word => words.includes(` ${word}`))) : trending
}

const grounds = ['#ffd1e3', '#ffe3b3', '#c9f0dc', '#cfe3ff', '#e2d4ff', '#ffd6c9']
const moves = [
  'from{transform:translateY(14px) scale(1.06,.92)}to{transform:translateY(-22px)}',
  'from{transform:rotate(-16deg)}to{transform:rotate(16deg)}',
  'from{transform:scale(.8)}to{transform:scale(1.16)}',
  'from{transform:translateX(-34px) rotate(-8deg)}to{transform:translateX(34px) rotate(8deg)}',
]

/** A picture that moves for ever, as a GIF does. */
export function drawGif(id: string): string | undefined {
  const gif = byId.get(id)
  if (!gif) return
  // The same id always gives the same picture. 1f600 is 128512: pace 350 + 2 * 80 = 510 ms, the
  // first move and the fifth ground.
  const seed = Number.parseInt(id, 16) || id.length
  const pace = 350 + (seed % 5) * 80
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 200" width="240" height="200">
<style>@keyframes move{${moves[seed % moves.length]}}text{animation:move ${pace}ms ease-in-out infinite alternate;transform-origin:120px 120px}</style>
<path fill="${grounds[seed % grounds.length]}" d="M0 0h240v200H0z"/>
<text x="120" y="142" font-size="112" text-anchor="middle">${gif.emoji}</text></svg>`
}
