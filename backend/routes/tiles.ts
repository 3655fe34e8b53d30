import { routes } from '../kit.ts'
import { drawTile } from '../stand-ins/tiles.ts'

/** A stand-in for the pictures that maps are made of. */
export default routes(on => {
  on.get(
    '/local/tiles/:zoom{\\d+}/:column{\\d+}/:file{\\d+\\.svg}',
    ({ params, http }) =>
      http.body(
        drawTile(Number(params.zoom), Number(params.column), Number.parseInt(params.file!, 10)),
        200,
        {
          'content-type': 'image/svg+xml',
          'cache-control': 'max-age=3600',
        },
      ),
    { open: true },
  )
})
