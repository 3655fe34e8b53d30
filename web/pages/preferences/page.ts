/*
 * Declares the members' preferences page; main.ts mounts into the same element.
 */
import { definePage } from '#web/page.ts'

export default definePage({
  address: '/profile/explorer-preferences/',
  title: 'Explorer Preferences',
  modules: 'member',
  script: 'explorer-preferences',
  mount: 'main-content',
  who: 'member',
})
