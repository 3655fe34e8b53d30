/*
 * Draws a black PNG in the page's own canvas, half as high as wide, and hands it back in the shape
 * `setInputFiles` takes.
 */
import type { Page } from '@playwright/test'

/** A picture of that width, as a file. */
export async function photo(page: Page, width = 900) {
  const picture = await page.evaluate(size => {
    const canvas = Object.assign(document.createElement('canvas'), { width: size, height: size / 2 })
    canvas.getContext('2d')!.fillRect(0, 0, size, size)
    return canvas.toDataURL('image/png').split(',')[1]!
  }, width)
  return { name: 'photo.png', mimeType: 'image/png', buffer: Buffer.from(picture, 'base64') }
}
