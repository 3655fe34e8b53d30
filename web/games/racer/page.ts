/*
 * Describes the game's page: address, title, modules and body classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/racer/',
  title: 'Neon Rush - Lumora',
  modules: 'game',
  ground: '#120a24',
  bodyClass: 'dark game fills-window',
})
