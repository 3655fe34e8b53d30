/*
 * Describes the page: address, title, ground colour and body classes.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/fruit-slash/',
  title: 'Fruit Slash - Lumora',
  modules: 'game',
  ground: '#04191f',
  bodyClass: 'dark game fills-window',
})
