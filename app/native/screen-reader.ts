/*
 * Keeps a read-only flag in step with the phone's screen reader, from the mounting of a component
 * to its unmounting. Without the plugin it stays false.
 */
import type { PluginListenerHandle } from '@capacitor/core'
import { onMounted, onUnmounted, readonly, ref } from 'vue'
import { hasPlugin, plugin } from './phone.ts'

interface ScreenReaderPlugin {
  isEnabled(): Promise<{ value: boolean }>
  addListener(
    event: 'stateChange',
    listener: (state: { value: boolean }) => void,
  ): Promise<PluginListenerHandle>
}

/** Whether the phone reads its screen aloud, as long as the calling component is there. */
export function useScreenReader() {
  const isActive = ref(false)
  let listening: Promise<PluginListenerHandle> | undefined

  onMounted(() => {
    if (!hasPlugin('ScreenReader')) return
    const reader = plugin<ScreenReaderPlugin>('ScreenReader')
    const follow = (state: { value: boolean }) => {
      isActive.value = state.value
    }
    // Listening starts before the first question, so a change in between isn't lost.
    listening = reader.addListener('stateChange', follow)
    reader.isEnabled().then(follow, () => {})
  })
  onUnmounted(() => {
    // The handle arrives later than the call, so removal waits for it even if the component goes
    // first.
    listening?.then(handle => handle.remove()).catch(() => {})
  })
  return { isActive: readonly(isActive) }
}
