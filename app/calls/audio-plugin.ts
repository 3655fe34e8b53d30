/*
 * Gives access to the phone's own audio plugin, or undefined where it is absent, so callers need
 * another way to play sound.
 */
import { hasPlugin, isNative, plugin } from '../native/phone.ts'

interface Asset {
  assetId: string
}
interface NativeAudioPlugin {
  configure(options: { fade: boolean; focus: boolean }): Promise<unknown>
  preload(asset: Asset & { assetPath: string; volume: number; isUrl: boolean }): Promise<unknown>
  play(asset: Asset): Promise<unknown>
  loop(asset: Asset): Promise<unknown>
  stop(asset: Asset): Promise<unknown>
  unload(asset: Asset): Promise<unknown>
  setVolume(asset: Asset & { volume: number }): Promise<unknown>
}

/**
 * Shared by all callers, so a phone without the plugin logs this once per page load, however often
 * it is asked.
 */
let warned = false
/** The phone rings reliably while the app's page is slowed down in the background. */
export function phoneAudio(): NativeAudioPlugin | undefined {
  if (hasPlugin('NativeAudio')) return plugin<NativeAudioPlugin>('NativeAudio')
  if (isNative() && !warned) console.debug('[useNativeAudio] This shell has no native audio')
  warned = true
}
