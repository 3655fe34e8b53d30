import { hasPlugin, isNative, platform } from './phone.ts'

/** Shows the app in the text size that the phone's owner has chosen for the whole phone. */
async function applySystemZoom(): Promise<void> {
  if (!isNative()) return
  if (!hasPlugin('TextZoom'))
    return console.warn('[TextZoom] plugin failed to load — OS font scale will be ignored')
  try {
    // On an iPhone, half of the plugin is in its package.
    const { TextZoom } = await import('@capacitor/text-zoom')
    const { value } = await TextZoom.getPreferred()
    await TextZoom.set({ value })
    console.debug(`[TextZoom] applied OS font scale ${value} on ${platform()}`)
  } catch (error) {
    const failure = `[TextZoom] could not apply OS font scale on ${platform()}`
    console.warn(`${failure} — falling back to the in-app text size setting`, error)
  }
}

export const useTextZoom = () => ({ applySystemZoom })
