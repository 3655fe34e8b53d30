// In the phone app a game runs in a frame, and shares the app's shell and backend.
;(() => {
  try {
    if (window.parent === window || !window.parent.AppConfig) return
    window.Capacitor ??= window.parent.Capacitor
    window.NATIVE_API_URL = window.parent.AppConfig.API_BASE_URL
    window.__LU_FORCE_EMPTY_API_URL__ = !window.NATIVE_API_URL
  } catch {}
})()
