/*
 * Declares the find-me page for members, with its address and script.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/find-me/',
  title: 'FindMe',
  modules: 'member',
  script: 'games-findme',
  who: 'member',
})
