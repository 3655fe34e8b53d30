import { gifPicture } from '#core/chat/gifs.ts'

const backend = () => window.AppConfig?.API_BASE_URL?.replace(/\/$/, '') ?? ''

/** Where the GIF service answers: the one that this build was told of, else the local backend's stand-in. */
export const gifService = () => __GIF_SERVICE__ || `${backend()}/local/gifs`

/** The key that the service asks for; its stand-in takes any. */
export const gifKey = () => window.AppConfig?.GIPHY_API_KEY || (__GIF_SERVICE__ ? '' : 'local')

/** Nothing when the address isn't the GIF service's. */
export const safeGif = (address: string) => gifPicture(address, __GIF_PICTURES__, backend())
