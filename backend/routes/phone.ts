/*
 * Sends a code to a phone and, once takePhoneCode has accepted it, binds what that returns to the
 * person signed in.
 */
import { routes } from '../kit.ts'
import { bindPhone, sendPhoneCode, takePhoneCode } from '../service/phone-codes.ts'

export default routes(on => {
  on.post('/api/auth/send-phone-otp', { country: 'text', phone: 'text' }, ({ world, body }) =>
    sendPhoneCode(world, body),
  )

  on.post(
    '/api/auth/verify-phone-otp',
    { country: 'text', phone: 'text', code: 'text' },
    ({ world, me, body }) => bindPhone(world, me, takePhoneCode(world, body)),
  )
})
