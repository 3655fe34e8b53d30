import type { AppPlugin } from '@capacitor/app'
import { isNative, plugin } from './phone.ts'

/** The shell's own version, "0.0.0" where there is none. */
export async function nativeVersion(): Promise<string> {
  try {
    if (isNative()) return (await plugin<AppPlugin>('App').getInfo()).version || '0.0.0'
  } catch {}
  return '0.0.0'
}
