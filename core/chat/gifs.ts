export interface GifSearch {
  key: string
  text?: string
  limit: number
  offset: number
  rating?: string
}

/** Where a page of GIFs is asked for: those of a search, or what others send now. */
export function gifRequest(service: string, { key, text = '', limit, offset, rating }: GifSearch): string {
  const words = text.trim()
  const asked = [
    `api_key=${encodeURIComponent(key)}`,
    words && `q=${encodeURIComponent(words)}`,
    `limit=${limit}`,
    `offset=${offset}`,
    rating && `rating=${rating}`,
  ]
  return `${service}/v1/gifs/${words ? 'search' : 'trending'}?${asked.filter(Boolean).join('&')}`
}

/** Pictures of the local backend's stand-in for the GIF service. */
const LOCAL = /^\/local\/gifs\/[\w-]+\.svg$/

/**
 * Where the GIF of a message is loaded from; nothing for any other address than the service's own, since loading a
 * picture tells its owner who reads and when. `hosts` are the service's; `backend` is where ours answers.
 */
export function gifPicture(address: string, hosts: readonly string[], backend: string): string | undefined {
  if (LOCAL.test(address)) return backend + address
  try {
    const { protocol, host, href } = new URL(address)
    if (protocol === 'https:' && hosts.includes(host)) return href
  } catch {}
}
