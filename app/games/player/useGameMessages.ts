/*
 * Listens on the app's window and sorts what the game's frame sends by `type`: pulses go to the
 * haptics, two targets to the router, the playing state to a shared flag, news of sound and match
 * to the caller's callbacks. Values are narrowed to known words, booleans or a hex id before use.
 */
import { onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import { setPlaying } from '#core/page/playing.ts'
import { useWindowEvent } from '#ui/useWindowEvent.ts'
import { useHaptics } from '../../native/haptics.ts'

/** Milliseconds between two pulses: a game can ask for one with every tap of two thumbs. */
const PAUSE = 50

/**
 * An unknown word becomes the first of the list: a style of 'huge' pulses as 'light'.
 */
const oneOf = <const Word extends string>(words: readonly Word[], word: unknown): Word =>
  words.find(each => each === word) ?? words[0]!

/** Does what the page of a game asks of the app. `frame` is the window that shows it. */
export function useGameMessages(
  frame: () => Window | null | undefined,
  showMuted: (muted: boolean) => void,
  hearMatch: (is: 'finished' | 'settled') => void,
) {
  const router = useRouter()
  const { impact, notification } = useHaptics()
  let lastImpact = Number.NEGATIVE_INFINITY

  function pulse({ kind, style }: Record<string, unknown>) {
    if (kind === 'notification') return notification(oneOf(['success', 'warning', 'error'], style))
    const now = performance.now()
    // A skipped pulse doesn't move `lastImpact`: of taps at 0, 30, 60 and 90 ms, those at 0 and 60
    // are felt.
    if (now - lastImpact < PAUSE) return
    lastImpact = now
    void impact(oneOf(['light', 'medium', 'heavy'], style))
  }
  function navigate({ target, profile_secure_id: start }: Record<string, unknown>) {
    if (target === 'games') void router.push({ name: 'games' })
    else if (target === 'chat' && typeof start === 'string' && /^[\da-f]{32}$/i.test(start))
      void router.push({ name: 'messages', query: { start } })
  }

  // A frame that is gone can't send `playing: false` any more.
  onScopeDispose(() => setPlaying(false))

  useWindowEvent('message', ({ source, origin, data }) => {
    // Without the first check, a message without a source would match a frame that isn't there.
    if (!source || source !== frame() || origin !== location.origin || !data) return
    if (data.type === 'haptic') void pulse(data)
    else if (data.type === 'navigate') navigate(data)
    else if (data.type === 'mute-state') showMuted(!!data.muted)
    else if (data.type === 'playing') setPlaying(!!data.playing)
    else if (data.type === 'match') hearMatch(oneOf(['finished', 'settled'], data.is))
  })
}
