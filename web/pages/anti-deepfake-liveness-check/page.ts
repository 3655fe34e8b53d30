import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/anti-deepfake-liveness-check/',
  title: 'Your face · Lumora',
  // Whoever joins in steps has no session yet.
  modules: 'visitor',
  moreModules: ['shared/utils/sound'],
  header: false,
  registrationStep: 3,
})
