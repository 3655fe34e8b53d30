/*
 * Describes the game's page to the site: address, title, ground colour and body classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/duck-shoot/',
  title: 'Duck Shoot - Lumora',
  modules: 'game',
  ground: '#5ab9ea',
  bodyClass: 'dark game fills-window',
})
