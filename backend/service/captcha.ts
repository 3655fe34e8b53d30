import { refuse, slot } from '../kit.ts'
import type { World } from '../world.ts'

const usedOf = slot(() => new Set<string>())

/** A captcha token is good for one request. Without one, the request passes: not every client has a captcha. */
export function spendCaptcha(world: World, token: string | null | undefined) {
  if (!token) return
  if (usedOf(world).has(token)) throw refuse(400, 'The security token was already used. Please try again.')
  usedOf(world).add(token)
}
