import { onScopeDispose } from 'vue'

/** Listens to the window as long as the calling component is there. */
export function useWindowEvent<Name extends keyof WindowEventMap>(
  name: Name,
  listener: (event: WindowEventMap[Name]) => unknown,
  options?: AddEventListenerOptions,
) {
  window.addEventListener(name, listener, options)
  onScopeDispose(() => window.removeEventListener(name, listener, options))
}
