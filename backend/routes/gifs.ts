import { refuse, routes } from '../kit.ts'
import { drawGif, findGifs } from '../stand-ins/gifs.ts'

const asked = { open: true, query: ['api_key', 'q', 'limit', 'offset', 'rating'] }

/** A stand-in for the GIF service: emoji that move, found by their names. */
export default routes(on => {
  for (const kind of ['search', 'trending'])
    on.get(
      `/local/gifs/v1/gifs/${kind}`,
      ({ query }) => {
        if (!query.api_key) throw refuse(401, 'No key')
        const from = Number(query.offset ?? 0)
        const page = findGifs(query.q).slice(from, from + Number(query.limit ?? 25))
        return {
          data: page.map(({ id, title }) => {
            const picture = { url: `/local/gifs/${id}.svg` }
            return {
              id,
              title,
              images: { original: picture, fixed_height_small: picture, downsized: picture },
            }
          }),
        }
      },
      asked,
    )
  on.get(
    '/local/gifs/:file{[\\w-]+\\.svg}',
    ({ params, http }) => {
      const picture = drawGif(params.file!.replace('.svg', ''))
      if (!picture) throw refuse(404, 'No such picture')
      return http.body(picture, 200, { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' })
    },
    { open: true },
  )
})
