/*
 * Defines the game's page: where it lives and how it looks.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/pellet-maze/',
  title: 'Revode Vidiz - Lumora',
  modules: 'game',
  ground: '#120511',
  bodyClass: 'dark game',
})
