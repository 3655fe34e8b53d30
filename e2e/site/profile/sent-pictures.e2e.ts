/*
 * Uploads an SVG with a script in it as a photo and as a cover, then opens the stored address
 * directly as a page. The script would leave a mark in the site's storage, and that mark must be
 * missing.
 */
import { expect, test } from '../../kit/fixtures.ts'

test('a picture with a script in it does nothing to whoever opens its address', async ({ page, local }) => {
  const { access_token } = await local.post<{ access_token: string }>('/local/session', { of: 'ben' })
  const script = `<svg xmlns="http://www.w3.org/2000/svg"><script>localStorage.setItem('stolen', '1')</script></svg>`
  await page.goto(`${local.site}/favicon.svg`)
  const ways = { '/api/profile/photos/me': 'photo', '/api/profile/explorer-cover': 'cover' }
  for (const [path, field] of Object.entries(ways)) {
    const sent = await page.request.post(local.site.replace(/\/\/[^:]+/, '//127.0.0.1') + path, {
      headers: { authorization: `Bearer ${access_token}` },
      multipart: { [field]: { name: 'me.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(script) } },
    })
    // Each of the two addresses answers with a field of its own, so whichever is present gives the
    // picture's address.
    const { photo_url, explorer_video_thumbnail_url } = await sent.json()
    const reply = await page.goto(local.site + (photo_url ?? explorer_video_thumbnail_url))
    expect(reply?.headers()['content-type']).toBe('image/svg+xml')
    // The mark is looked for from a plain page of the same origin, whose storage is the one a
    // script there would have written to.
    await page.goto(`${local.site}/favicon.svg`)
    expect(await page.evaluate(() => localStorage.getItem('stolen'))).toBeNull()
  }
})
