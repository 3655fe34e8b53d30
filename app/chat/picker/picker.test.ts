/*
 * Tests the picker from its data up to the mounted component: the emoji lists, the recent emoji in
 * localStorage, the paging of GIFs and the events that the component emits. Each test starts with
 * fake timers, empty storage and a stubbed `fetch` that answers with a full page of 21 GIFs, and
 * replaces that answer only where it needs another.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, describe, expect, it, test, vi } from 'vitest'
import { resetSheets } from '#ui/sheets.ts'
import EmojiPicker from './EmojiPicker.vue'
import { emojiCategories, stickerPacks } from './emoji.ts'
import { useGifs } from './useGifs.ts'
import { useRecentEmoji } from './useRecentEmoji.ts'

const fetched = vi.fn()
const addresses = () => fetched.mock.calls.map(([address]) => address)
/**
 * `from` carries the ids on, so that a second page doesn't repeat those of the first.
 */
const page = (count: number, from = 0) => ({
  ok: true,
  json: async () => ({
    data: Array.from({ length: count }, (_, n) => ({
      id: String(from + n),
      images: { downsized: { url: `https://media.giphy.com/${from + n}.gif` } },
    })),
  }),
})

beforeEach(() => {
  vi.useFakeTimers()
  resetSheets()
  localStorage.clear()
  // `mockReset` also drops answers that an earlier test has queued, so the default has to be set
  // after it.
  vi.stubGlobal('fetch', fetched.mockReset().mockResolvedValue(page(21)))
  // The & in the key shows whether it is encoded: it has to arrive as k%26y.
  vi.stubGlobal('AppConfig', { GIPHY_API_KEY: 'k&y' })
})
afterEach(() => {
  document.body.innerHTML = ''
  vi.useRealTimers()
})

test('every page has its emoji, each of them one sign and none twice', () => {
  // Length, first and last sign of each page: whoever changes a list in emoji.ts changes its row
  // here too.
  expect(emojiCategories.map(({ label, emoji }) => [label, emoji.length, emoji[0], emoji.at(-1)])).toEqual([
    ['Smileys', 96, '😀', '💀'],
    ['People', 65, '👋', '👵'],
    ['Nature', 64, '🐶', '💨'],
    ['Food', 62, '🍎', '🥗'],
    ['Travel', 64, '🚗', '🏨'],
    ['Objects', 64, '⌚', '💉'],
    ['Symbols', 64, '❤️', '🎚️'],
  ])
  // Counts signs as a reader sees them: 🌶️ is two code points but one segment.
  const signs = new Intl.Segmenter()
  const isOneEmoji = (text: string) =>
    /\p{Extended_Pictographic}/u.test(text) && [...signs.segment(text)].length === 1
  for (const list of [
    ...emojiCategories.map(({ emoji }) => emoji),
    ...stickerPacks.map(({ stickers }) => stickers),
  ]) {
    expect(new Set(list).size).toBe(list.length)
    expect(list.filter(emoji => !isOneEmoji(emoji))).toEqual([])
  }
})

test('the last sixteen emoji come back, the latest first', () => {
  // Valid JSON that isn't a list has to be read as no emoji at all.
  localStorage.setItem('lu_recent_emojis', '{"no":"list"}')
  const { recent, remember } = useRecentEmoji()
  expect(recent.value).toEqual([])
  for (const emoji of ['😀', '❤️', '😀']) remember(emoji)
  expect(useRecentEmoji().recent.value).toEqual(['😀', '❤️'])
  // Fifteen more make seventeen with the two from before, so ❤️ drops out and 😀 becomes the last.
  for (const emoji of emojiCategories[2]!.emoji.slice(0, 15)) remember(emoji)
  expect([recent.value.length, recent.value.at(-1)]).toEqual([16, '😀'])
})

describe('GIFs', () => {
  it('come page by page, and anew with another search', async () => {
    const gifs = useGifs()
    await gifs.load(true)
    // Twenty are fewer than the page size of 21, which ends the list: the third `load` sends no
    // request, and 21 + 20 tiles remain.
    fetched.mockResolvedValue(page(20, 21))
    await gifs.load(false)
    await gifs.load(false)
    expect([gifs.tiles.value.length, gifs.hasMore.value]).toEqual([41, false])
    gifs.search.value = ' cat & dog '
    // A fresh load starts at offset 0 again, although the list before had ended.
    await gifs.load(true)
    expect(addresses().map(address => address.replace(/^.*\/v1/, ''))).toEqual([
      '/gifs/trending?api_key=k%26y&limit=21&offset=0&rating=pg-13',
      '/gifs/trending?api_key=k%26y&limit=21&offset=21&rating=pg-13',
      '/gifs/search?api_key=k%26y&q=cat%20%26%20dog&limit=21&offset=0&rating=pg-13',
    ])
  })

  it('that hang or fail can be asked for again', async () => {
    const gifs = useGifs()
    // This answer never comes. The second `load` is dropped while the first one waits, and only
    // the limit of ten seconds makes room for another.
    fetched.mockReturnValueOnce(new Promise(() => {}))
    void gifs.load(true)
    await gifs.load(true)
    expect(fetched).toHaveBeenCalledTimes(1)
    await vi.advanceTimersByTimeAsync(10_000)
    expect([gifs.hasFailed.value, gifs.isLoading.value]).toEqual([true, false])
    await gifs.load(true)
    expect([gifs.hasFailed.value, gifs.tiles.value.length]).toEqual([false, 21])
  })
})

test('an emoji leaves the picker open, a sticker closes it', async () => {
  const picker = mount(EmojiPicker, { props: { modelValue: true } })
  await flushPromises()
  const press = async (label: string) => {
    // Looked up in the document and not in the wrapper, so it is found wherever the picker is
    // rendered.
    document.querySelector<HTMLElement>(`.emoji-picker [aria-label="${label}"]`)!.click()
    await flushPromises()
  }
  const headings = () => document.querySelectorAll('.emoji-picker h2').length
  expect(headings()).toBe(0)
  await press('😀')
  expect([picker.emitted('pick'), picker.emitted('update:modelValue'), headings()]).toEqual([
    [['😀']],
    undefined,
    1,
  ])
  await press('Food')
  expect(headings()).toBe(0)
  await press('Stickers')
  await press('💌')
  expect([picker.emitted('sticker'), picker.emitted('update:modelValue')]).toEqual([[['💌']], [[false]]])
})
