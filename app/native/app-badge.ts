import { hasPlugin, plugin } from './phone.ts'

interface BadgePlugin {
  checkPermissions(): Promise<{ display: string }>
  set(options: { count: number }): Promise<void>
}

/** The number on the app's icon. */
export async function setAppBadge(count: number): Promise<void> {
  if (!hasPlugin('Badge')) return
  const badge = plugin<BadgePlugin>('Badge')
  try {
    // An iPhone would ask for the number alone, and never again for the notifications themselves.
    if ((await badge.checkPermissions()).display === 'granted') await badge.set({ count })
  } catch {}
}
