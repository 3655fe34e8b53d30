import { hasPlugin, plugin } from './phone.ts'

interface BadgePlugin {
  set(options: { count: number }): Promise<void>
}

/** The number on the app's icon. */
export async function setAppBadge(count: number): Promise<void> {
  if (hasPlugin('Badge'))
    await plugin<BadgePlugin>('Badge')
      .set({ count })
      .catch(() => {})
}
