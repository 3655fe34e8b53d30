import type { RouteRecordRaw } from 'vue-router'

/** Examples of the shared controls. A build that talks to a real backend doesn't carry them. */
export const moreRoutes: RouteRecordRaw[] = __API_ORIGIN__
  ? []
  : [
      {
        path: '/dev/controls',
        name: 'dev-controls',
        component: () => import('./ControlsView.vue'),
        meta: { auth: false, skipAuthRedirect: true },
      },
      {
        path: '/dev/frame',
        name: 'dev-frame',
        component: () => import('./FrameView.vue'),
        meta: { auth: false, skipAuthRedirect: true },
      },
      {
        path: '/dev/games',
        name: 'dev-games',
        component: () => import('./GamesView.vue'),
        meta: { auth: true },
      },
    ]
