import { reactive } from 'vue'

/**
 * Addresses of pictures that couldn't be loaded: something else stands in their place. Once the network is back, all of
 * them are tried again.
 */
export const brokenPictures = reactive(new Set<string>())

window.addEventListener('lu:network-online', () => {
  brokenPictures.clear()
  // Nothing stands in the place of the others.
  for (const image of document.images) {
    const { src, complete, naturalWidth } = image
    if (src && complete && !naturalWidth) image.src = src
  }
})
