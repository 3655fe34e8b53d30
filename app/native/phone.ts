import { Capacitor, registerPlugin } from '@capacitor/core'

/** True inside the phone's shell, false in a browser. */
export const isNative = (): boolean => Capacitor.isNativePlatform()
export const platform = (): 'ios' | 'android' | 'web' => Capacitor.getPlatform() as 'ios' | 'android' | 'web'

/** Whether the shell carries a plugin of that name. */
export const hasPlugin = (name: string): boolean => isNative() && Capacitor.isPluginAvailable(name)

const asked = new Map<string, unknown>()

/** The shell's plugin of that name. A call that the shell doesn't know rejects. */
export function plugin<T>(name: string): T {
  if (!asked.has(name)) asked.set(name, registerPlugin(name))
  return asked.get(name) as T
}
