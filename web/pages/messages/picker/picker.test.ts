/*
 * Checks the search for emoji and stickers, the list of recent emoji, and the paging of GIFs. The
 * GIF test holds back each reply and gives it by hand, so that it can answer a later search before
 * an earlier one.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openPage } from '../test-page.ts'
import { filteredEmojiCategories, foundStickers, stickerPacks } from './emoji.ts'
import { gifs, loadGifs, loadMoreGifs } from './gifs.ts'
import { insertEmoji, picker } from './picker.ts'

let page: ReturnType<typeof openPage>
beforeEach(() => {
  page = openPage(() => ({}))
  // The picker outlives a single test, so a search left by one would reach the next.
  picker.emojiPickerSearch = ''
})

it('finds emoji by their words', () => {
  const found = (text: string) =>
    filteredEmojiCategories(text).map(
      ({ name, emojis }) => `${name} ${emojis.map(([emoji]) => emoji).join('')}`,
    )
  expect(found(' FLOWER ')).toEqual(['Hearts 🌹'])
  expect(found('celebration')).toEqual(['Gestures 🙌', 'Celebration 🎉🥂'])
  expect(found('')).toHaveLength(4)
  expect(foundStickers('letter')).toEqual(['💌'])
  // Each can be found.
  expect(foundStickers('')).toEqual([...new Set(stickerPacks.flatMap(({ stickers }) => stickers))])
})

it('remembers 24 emoji, the latest first', async () => {
  const all = Array.from({ length: 25 }, (_, n) => String.fromCodePoint(0x1f600 + n))
  // The 25th emoji pushes out the first. The fourth, put in again, moves to the front without
  // pushing out another, so the second is the oldest that remains.
  for (const emoji of [...all, all[3]!]) await insertEmoji(emoji)
  const stored: string[] = JSON.parse(localStorage.getItem('emoji_picker_recent')!)
  expect([stored.length, stored[0], stored.at(-1)]).toEqual([24, all[3], all[1]])
})

const item = (id: number, url = `${id}.gif`) => ({ id: `${id}`, images: { downsized: { url } } })
it('loads GIFs by pages, and keeps to the last search', async () => {
  const asked: string[] = []
  // What answers each request, in the order in which they were made.
  const ends: ((reply: unknown) => void)[] = []
  vi.stubGlobal('fetch', (address: string) => {
    asked.push(address.replace(/.*gifs\//, ''))
    return new Promise(resolve => ends.push(body => resolve(Response.json(body))))
  })
  const first = loadGifs()
  picker.emojiPickerSearch = ' salt & pepper '
  const second = loadGifs()
  // The second search is answered first. GIF 99 comes late for the first search and must not be
  // added, so 24 remain.
  ends[1]!({ data: Array.from({ length: 24 }, (_, n) => item(n)) })
  ends[0]!({ data: [item(99)] })
  await Promise.all([first, second])
  expect([gifs.gifResults.length, gifs.gifHasMore]).toEqual([24, true])
  const more = loadMoreGifs()
  // Returns without a request, as the load before it is still running.
  await loadMoreGifs()
  // GIF 31 has an empty address and is left out, so the total is 25; a page of one is also short
  // enough to be the last.
  ends[2]!({ data: [item(30), item(31, '')] })
  await more
  expect([gifs.gifResults.length, gifs.gifHasMore, gifs.gifOffset]).toEqual([25, false, 48])
  expect(asked).toEqual([
    'trending?api_key=local&limit=24&offset=0',
    'search?api_key=local&q=salt%20%26%20pepper&limit=24&offset=0',
    'search?api_key=local&q=salt%20%26%20pepper&limit=24&offset=24',
  ])

  const refused = loadGifs()
  // The refusal is only in the body, while the response itself has status 200.
  ends[3]!({ meta: { status: 403 } })
  await refused
  expect([gifs.gifError, page.toasts]).toEqual([
    true,
    ['Could not load GIFs. Check connection or set GIPHY_API_KEY in config.'],
  ])
})
