/*
 * Describes the game's page to the site: address, title, modules and look.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/artillery-duel/',
  title: 'Artillery Duel - Lumora',
  modules: 'game',
  ground: '#0d0820',
  bodyClass: 'dark game fills-window',
})
