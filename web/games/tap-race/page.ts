/*
 * Describes the page of the game: address, title and looks.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/tap-race/',
  title: 'Tap Race - Lumora',
  modules: 'game',
  bodyClass: 'dark game fills-window',
  ground: '#04201f',
})
