import { onMounted, onUnmounted } from 'vue'

/** Calls back when this tab is tapped while it is open, so that its screen can go back to the top. */
export function useTabRetap(tab: string, callback: () => unknown) {
  const onRetap = (event: WindowEventMap['tab:retap']) => {
    if (event.detail?.name === tab) callback()
  }
  onMounted(() => window.addEventListener('tab:retap', onRetap))
  onUnmounted(() => window.removeEventListener('tab:retap', onRetap))
}
