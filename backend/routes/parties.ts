import { routes } from '../kit.ts'
import { partiesNear, pictureOf } from '../service/parties.ts'

export default routes(on => {
  on.post(
    '/api/party/nearby',
    { latitude: 'number?', longitude: 'number?', radius_miles: 'number?' },
    ({ world, me, body }) => ({ parties: partiesNear(world, me, body) }),
  )

  // Pictures need no session: an <img> cannot send one.
  on.get(
    '/party-pictures/:file',
    ({ world, params }) =>
      new Response(pictureOf(world, Number.parseInt(params.file ?? '', 10)), {
        headers: { 'content-type': 'image/svg+xml', 'cache-control': 'public, max-age=86400' },
      }),
    { open: true },
  )
})
