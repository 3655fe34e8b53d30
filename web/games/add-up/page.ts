/*
 * Declares the game's page with its address, title, modules and body class.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/add-up/',
  title: 'Add Up - Lumora',
  modules: 'gameOwnMatch',
  moreModules: ['shared/utils/toast'],
  bodyClass: 'game',
})
