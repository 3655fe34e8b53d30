import { readFileSync } from 'node:fs'
import { refuse, routes, slot } from '../kit.ts'

const script = readFileSync(new URL('../stand-ins/captcha.js', import.meta.url), 'utf8')

/** `ask` shows something to tick, `silent` never answers. */
const modes = ['pass', 'ask', 'fail', 'silent']
const modeOf = slot(() => ({ mode: 'pass' }))

/** A stand-in for the captcha service. The app may ask from another port, so its page script's request is let through. */
export default routes(on => {
  on.get(
    '/local/captcha.js',
    ({ http }) => http.body(script, 200, { 'content-type': 'text/javascript; charset=utf-8' }),
    { open: true },
  )
  on.get(
    '/local/captcha',
    ({ world, http }) => http.json(modeOf(world), 200, { 'access-control-allow-origin': '*' }),
    { open: true },
  )
  on.post(
    '/local/captcha',
    { mode: 'text' },
    ({ world, body }) => {
      if (!modes.includes(body.mode)) throw refuse(422, `mode is one of ${modes.join(', ')}`)
      modeOf(world).mode = body.mode
    },
    { open: true },
  )
})
