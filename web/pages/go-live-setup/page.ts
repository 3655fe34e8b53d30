import { definePage } from '#web/page.ts'

export default definePage({
  address: '/live/new/',
  title: 'Go Live',
  modules: 'member',
  who: 'member',
})
