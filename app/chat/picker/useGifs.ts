import { ref, shallowRef } from 'vue'
import { gifRequest } from '#core/chat/gifs.ts'
import { within } from '#core/time/within.ts'
import { gifKey, gifService } from '../gif-service.ts'

const PAGE = 21
/** Milliseconds: a request that hangs would hold up every other one. */
const PATIENCE = 10_000

export interface GifTile {
  id: string
  title: string
  /** What is sent, and the small picture of it. */
  url: string
  preview: string
}
interface FoundGif {
  id: string
  title?: string
  images?: Partial<Record<'original' | 'downsized' | 'fixed_height_small' | 'preview_gif', { url?: string }>>
}

function tileOf({ id, title = '', images = {} }: FoundGif): GifTile {
  const { original, downsized, fixed_height_small, preview_gif } = images
  return {
    id,
    title,
    url: original?.url || downsized?.url || '',
    preview: fixed_height_small?.url || preview_gif?.url || original?.url || '',
  }
}

async function fetchPage(address: string): Promise<GifTile[]> {
  const reply = await fetch(address, { credentials: 'omit', referrerPolicy: 'no-referrer' })
  if (!reply.ok) throw new Error(`The GIF service answers ${reply.status}`)
  const { data = [] }: { data?: FoundGif[] } = await reply.json()
  return data.map(tileOf)
}

/** GIFs of the outside service: those of a search, or without one what others send now. */
export function useGifs() {
  const key = gifKey()
  const search = ref('')
  const tiles = shallowRef<GifTile[]>([])
  const hasMore = ref(true)
  const isLoading = ref(false)
  const hasFailed = ref(false)
  let offset = 0

  /** `fresh` begins anew, else the next page comes. One at a time: what is asked meanwhile is dropped. */
  async function load(fresh: boolean) {
    if (isLoading.value || (!fresh && !hasMore.value)) return
    if (fresh) {
      tiles.value = []
      offset = 0
      hasMore.value = true
      hasFailed.value = false
    }
    if (!key) {
      console.warn('[EmojiPicker] GIPHY API key not configured — GIF features disabled')
      hasFailed.value = true
      hasMore.value = false
      return
    }
    isLoading.value = true
    try {
      const asked = { key, text: search.value, limit: PAGE, offset, rating: 'pg-13' }
      const page = await within(PATIENCE, fetchPage(gifRequest(gifService(), asked)))
      if (!page) throw new Error('The GIF service does not answer')
      tiles.value = fresh ? page : [...tiles.value, ...page]
      offset += page.length
      hasMore.value = page.length >= PAGE
    } catch {
      hasFailed.value = true
    }
    isLoading.value = false
  }

  return { search, tiles, hasMore, isLoading, hasFailed, load }
}
export type Gifs = ReturnType<typeof useGifs>
