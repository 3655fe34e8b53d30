import { definePage } from '#web/page.ts'

export default definePage({
  address: '/auth/login/',
  title: 'Sign in · Lumora',
  modules: 'visitor',
  moreModules: ['login-redirect'],
  header: false,
  // Otherwise the page leads everybody home who is signed in.
  sampleQuery: '?force=true',
  aliases: ['/auth/login/index/', '/login/'],
})
