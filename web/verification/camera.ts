interface CameraPlugin {
  checkPermissions(): Promise<{ camera: string }>
  requestPermissions(): Promise<{ camera: string }>
}

/** Whether the phone around this page keeps the camera from it. Elsewhere, the browser asks by itself. */
export async function isCameraRefused(): Promise<boolean> {
  const plugin = window.AppConfig?.nativePlugins?.Camera as CameraPlugin | null | undefined
  if (!plugin) return false
  try {
    if ((await plugin.checkPermissions()).camera === 'granted') return false
    return (await plugin.requestPermissions()).camera !== 'granted'
  } catch (error) {
    console.warn('[Camera] The phone could not say whether it is allowed:', error)
    return false
  }
}

/** Resolves once a video knows its size (`metadata`) or has a picture to show (`data`). */
export async function videoHas(video: HTMLVideoElement, what: 'metadata' | 'data') {
  const { HAVE_METADATA, HAVE_CURRENT_DATA } = HTMLMediaElement
  if (video.readyState >= (what === 'data' ? HAVE_CURRENT_DATA : HAVE_METADATA)) return
  await new Promise(done => video.addEventListener(`loaded${what}`, done, { once: true }))
}
