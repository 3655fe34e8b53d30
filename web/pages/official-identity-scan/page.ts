import { definePage } from '#web/page.ts'

export default definePage({
  address: '/register/official-identity-scan/',
  title: 'Your ID · Lumora',
  // Whoever joins in steps has no session yet.
  modules: 'visitor',
  moreModules: [
    'shared/vendor/socket.io',
    'shared/utils/global-socket',
    'shared/utils/sound',
    'shared/utils/feature-gates',
  ],
  header: false,
  registrationStep: 4,
})
