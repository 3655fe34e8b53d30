/*
 * Describes the game's page: address, title, body classes and ground colour.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/mirror-match/',
  title: 'Mirror Match - Lumora',
  modules: 'game',
  bodyClass: 'dark game',
  ground: '#1c080e',
})
