/*
 * Describes the local page of examples and names its module set.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/local/examples/',
  title: 'Examples',
  modules: 'examples',
})
