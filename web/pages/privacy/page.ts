import { definePage } from '#web/page.ts'

export default definePage({
  address: '/privacy/',
  title: 'Privacy Policy · Lumora',
  description: 'What Lumora knows of you, and what happens with it.',
  modules: 'visitor',
})
