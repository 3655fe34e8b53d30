/*
 * Declares the authenticator setup page: address, title, modules and who may open it.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/mfa-setup/',
  title: 'Authenticator · Console',
  modules: 'console',
  who: 'admin',
})
