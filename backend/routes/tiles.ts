/*
 * Serves drawn map tiles as SVG under two paths, one by day and one by night, which differ only in
 * the light given to drawTile.
 */
import { routes } from '../kit.ts'
import { drawTile } from '../stand-ins/tiles.ts'

const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' }

/** A stand-in for the pictures that maps are made of. */
export default routes(on => {
  for (const [folder, light] of [
    ['', 'day'],
    ['night/', 'night'],
  ] as const)
    on.get(
      `/local/tiles/${folder}:zoom{\\d+}/:column{\\d+}/:file{\\d+\\.svg}`,
      ({ params, http }) => {
        // parseInt stops at the dot, so "12.svg" gives 12, where Number would give NaN.
        const place = [params.zoom, params.column, params.file].map(part => Number.parseInt(part!, 10))
        return http.body(drawTile(place[0]!, place[1]!, place[2]!, light), 200, headers)
      },
      { open: true },
    )
})
