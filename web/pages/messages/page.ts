import { definePage } from '#web/page.ts'

export default definePage({
  address: '/messages/',
  title: 'Messages',
  modules: 'member',
  mount: 'main-content',
  who: 'member',
})
