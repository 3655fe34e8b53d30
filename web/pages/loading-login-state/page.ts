/*
 * Declares the loading page's address, title and modules, without a header.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/auth/loading-state/',
  title: 'Welcome · Lumora',
  modules: 'visitor',
  moreModules: ['shared/utils/sound'],
  header: false,
})
