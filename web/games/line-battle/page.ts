/*
 * Defines the game's page: address, title, colour and body classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/line-battle/',
  title: 'Duvove Dodivo - Lumora',
  modules: 'game',
  ground: '#1a0b14',
  bodyClass: 'dark game',
})
