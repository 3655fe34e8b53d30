import { screens } from '../boot/route-table.ts'

export default screens({
  login: () => import('./LoginView.vue'),
  welcome: () => import('./WelcomeView.vue'),
})
