/*
 * Defines the updates page without a `who`, as publishers need not be administrators.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/admin/updates/',
  title: 'App updates · Console',
  modules: 'none',
  moreModules: ['shared/utils/config'],
})
