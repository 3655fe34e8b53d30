interface Feel {
  impact?(options: { style: string }): Promise<unknown>
}

/** A tap that the finger feels, where the page runs inside the phone's app. */
export function triggerHaptic(style: 'light' | 'medium' | 'heavy') {
  const { isNativePlatform, Plugins } = window.Capacitor ?? {}
  if (!isNativePlatform?.()) return
  const haptics = Plugins?.Haptics as Feel | undefined
  haptics?.impact?.({ style: style.toUpperCase() }).catch(() => {})
}
