import { type Ref, type WatchSource, watch } from 'vue'

/** Each step of a form begins at `top`, however far down the one before was left. */
export function useFromTop(step: WatchSource, top: Readonly<Ref<HTMLElement | null>>) {
  watch(step, () => top.value?.scrollIntoView({ block: 'start', behavior: 'instant' }), { flush: 'post' })
}
