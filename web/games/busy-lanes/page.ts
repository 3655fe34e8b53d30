/*
 * Declares the game's page with its address, title and ground colour.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/busy-lanes/',
  title: 'Vozer Orovevav - Lumora',
  modules: 'game',
  ground: '#87ceeb',
  bodyClass: 'dark game',
})
