import { onScopeDispose } from 'vue'

/** Tells whether the calling component has gone: an answer that comes after that is no longer for it. */
export function useIsLeft(): () => boolean {
  let isLeft = false
  onScopeDispose(() => {
    isLeft = true
  })
  return () => isLeft
}
