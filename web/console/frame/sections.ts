export interface Section {
  /** Below the console's own address. */
  path: string
  name: string
  icon: string
  /** Only the super administrator may go there. */
  isForSuper?: boolean
  /** Stands outside the frame: the browser loads it by itself. */
  isApart?: boolean
}

/** The menu, in groups. */
export const sections: { name: string; entries: Section[] }[] = [
  {
    name: 'Reports',
    entries: [
      { path: '/', name: 'Dashboard', icon: 'dashboard' },
      { path: '/reports/', name: 'All reports', icon: 'flag' },
      { path: '/moderation/', name: 'Flagged messages', icon: 'policy' },
    ],
  },
  {
    name: 'People',
    entries: [
      { path: '/users/', name: 'Users', icon: 'group' },
      { path: '/user-moderation/', name: 'History', icon: 'history' },
      { path: '/admins/', name: 'Administrators', icon: 'admin_panel_settings', isForSuper: true },
    ],
  },
  {
    name: 'Service',
    entries: [
      { path: '/audit/', name: 'Audit log', icon: 'receipt_long' },
      { path: '/gifts/', name: 'Gifts', icon: 'redeem' },
      { path: '/tax/', name: 'Tax', icon: 'account_balance' },
      { path: '/security/', name: 'Security', icon: 'security' },
      { path: '/updates/', name: 'App updates', icon: 'system_update', isApart: true },
      { path: '/mfa-setup/', name: 'Authenticator', icon: 'key' },
    ],
  },
]
