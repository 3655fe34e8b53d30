/*
 * Describes the admins' page of users: address, title and sample query.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/users/',
  title: 'Users · Console',
  modules: 'console',
  who: 'admin',
  sampleQuery: '?uid=1026',
})
