/*
 * Declares the air hockey page with its address, title and dark ground.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/games/air-hockey/',
  title: 'Air Hockey - Lumora',
  modules: 'game',
  ground: '#0c1226',
  bodyClass: 'dark game',
})
