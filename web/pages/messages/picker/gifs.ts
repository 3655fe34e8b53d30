/*
 * Loads GIFs for the picker's search text, page by page, into the shared state. loadGifs empties
 * that state and asks for the first page; loadMoreGifs adds the next one, unless a load is running
 * or the end was reached. Both go through loadPage, which drops its answer when a newer loadGifs
 * has raised the search number during the wait.
 */
import { shallowReactive } from 'vue'
import { gifRequest } from '#core/chat/gifs.ts'
import { useToast } from '#ui/useToast.ts'
import { gifKey, gifService } from './gif-service.ts'
import { picker } from './picker.ts'

const PAGE = 24
/** Milliseconds. */
const PATIENCE = 10_000

export interface Gif {
  id: string
  title?: string
  url: string
}
type Rendition = 'fixed_height_small' | 'fixed_width_small' | 'downsized'
interface Reply {
  data?: { id: string; title?: string; images?: Partial<Record<Rendition, { url?: string }>> }[]
  meta?: { status?: number; msg?: string }
}

export const gifs = shallowReactive({
  gifResults: [] as readonly Gif[],
  gifLoading: false,
  gifHasMore: true,
  gifOffset: 0,
  gifError: false,
})

async function fetchPage(key: string): Promise<Gif[]> {
  const asked = { key, text: picker.emojiPickerSearch, limit: PAGE, offset: gifs.gifOffset }
  // Sends no cookies and no referrer. When the time is up the request is aborted, which ends as a
  // failed load.
  const answer = await fetch(gifRequest(gifService(), asked), {
    credentials: 'omit',
    referrerPolicy: 'no-referrer',
    signal: AbortSignal.timeout(PATIENCE),
  })
  // A body that isn't JSON counts as an empty object, so that the status below can still decide.
  const { data = [], meta }: Reply = await answer.json().catch(() => ({}))
  // A failure may also be told in the body alone: a 200 whose meta has status 403 is thrown here.
  if (!answer.ok || (meta?.status ?? 0) >= 400)
    throw new Error(meta?.msg ?? `The GIF service: ${answer.status}`)
  return data.flatMap(({ id, title, images: { fixed_height_small, fixed_width_small, downsized } = {} }) => {
    // An empty address is passed over like a missing one, and an entry with none of the three is
    // left out.
    const url = fixed_height_small?.url || fixed_width_small?.url || downsized?.url
    return url ? { id, title, url } : []
  })
}

/** Which search was asked for last: what comes for an earlier one is of no use. */
let search = 0

/** Loads the first page of what is searched for now, in place of what is there. */
export async function loadGifs(): Promise<void> {
  // Raised before anything else, so that loads still waiting find themselves outdated.
  search++
  Object.assign(gifs, { gifResults: [], gifOffset: 0, gifHasMore: true, gifError: false })
  await loadPage(() => {
    gifs.gifError = true
    useToast().show('Could not load GIFs. Check connection or set GIPHY_API_KEY in config.', 'info')
  })
}

/** A failure stays silent: the next look at the end asks again. */
export async function loadMoreGifs(): Promise<void> {
  if (!gifs.gifLoading && gifs.gifHasMore) await loadPage(() => {})
}

async function loadPage(tellFailure: () => void) {
  const key = gifKey()
  if (!key) {
    console.warn('[messages] GIPHY API key not configured — GIF features disabled')
    Object.assign(gifs, { gifLoading: false, gifError: true, gifHasMore: false })
    return
  }
  const mine = search
  gifs.gifLoading = true
  try {
    const page = await fetchPage(key)
    // Leaves gifLoading as it is, because the newer load has set it and will clear it.
    if (mine !== search) return
    gifs.gifResults = [...gifs.gifResults, ...page]
    // Counts the GIFs that were kept, so a page of 24 with one left out also ends the paging.
    gifs.gifHasMore = page.length >= PAGE
    // Grows by what was asked for and not by what was kept: after pages of 24 and 1 it is 48.
    gifs.gifOffset += PAGE
  } catch (error) {
    if (mine !== search) return
    console.warn('[messages] GIFs cannot be loaded:', error)
    tellFailure()
  }
  gifs.gifLoading = false
}
