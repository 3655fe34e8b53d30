import { avatarAddress } from '#web/person/avatar-address.ts'
import type { DiscoveryCardProfile } from '../search/card.ts'

const silhouette = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 600"><rect width="400" height="600" fill="#DAD5E0"/><g fill="#A79FB5"><circle cx="200" cy="232" r="86"/><path d="M54 600C54 480 118 422 200 422s146 58 146 178Z"/></g></svg>`
/** Shown for a photo that is missing or broken; shows nobody. */
export const PLACEHOLDER_AVATAR = `data:image/svg+xml,${encodeURIComponent(silhouette)}`

export const getProfileImage = ({ photo_url }: Pick<DiscoveryCardProfile, 'photo_url'>): string =>
  avatarAddress(photo_url) ?? PLACEHOLDER_AVATAR

/** The photo at that place. Somebody's still visual, where they have no video, comes before their first photo. */
export function getCurrentPhoto(card: DiscoveryCardProfile, index: number): string {
  const still = !card.explorer_video_url && index === 0 && card.explorer_video_thumbnail_url
  return avatarAddress(still || card.photo_urls[index]) ?? getProfileImage(card)
}

/** For a picture that can't be loaded. Once: the silhouette is the last resort, until the network is back. */
export function onImageError({ target }: Event) {
  const image = target as HTMLImageElement
  if (image.dataset.replaced) return
  image.dataset.replaced = image.src
  image.src = PLACEHOLDER_AVATAR
}
window.addEventListener('lu:network-online', () => {
  for (const image of document.querySelectorAll<HTMLImageElement>('img[data-replaced]')) {
    if (image.getAttribute('src') === PLACEHOLDER_AVATAR) image.src = image.dataset.replaced!
    delete image.dataset.replaced
  }
})
