/*
 * Declares the member's own profile page, mounted into the element `main-content`.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/profile/',
  title: 'My Profile',
  modules: 'member',
  mount: 'main-content',
  who: 'member',
})
