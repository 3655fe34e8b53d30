/*
 * Gives `definePage` the game's address, title, body classes and ground colour.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/tap-duel/',
  title: 'Tap Duel - Lumora',
  modules: 'game',
  bodyClass: 'dark game fills-window',
  ground: '#0e0b2a',
})
