import { gifPicture } from '#core/chat/gifs.ts'
import { apiBase } from '#web/http/api-base.ts'

const backend = () => apiBase('keep').replace(/\/$/, '')

/** Where the GIF service answers: the one that this build was told of, else the local backend's stand-in. */
export const gifService = () => __GIF_SERVICE__ || `${backend()}/local/gifs`

/** The key for where the page runs; the stand-in takes any. Empty when there is none. */
export function gifKey(): string {
  const { GIPHY_API_KEY = '', GIPHY_API_KEY_IOS, GIPHY_API_KEY_ANDROID } = window.AppConfig ?? {}
  const platform = window.Capacitor?.getPlatform?.().toLowerCase()
  const own = { ios: GIPHY_API_KEY_IOS, android: GIPHY_API_KEY_ANDROID }[platform as string]
  return own || GIPHY_API_KEY || (__GIF_SERVICE__ ? '' : 'local')
}

/** Nothing when the address isn't the GIF service's: loading a picture tells its owner who reads, and when. */
export const safeGif = (address: string) => gifPicture(address, __GIF_PICTURES__, backend())
