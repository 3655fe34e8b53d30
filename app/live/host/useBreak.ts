import { computed, readonly, ref, watch } from 'vue'
import { isDecided, unclearOr } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { pauseSession, resumeSession } from '#core/live/api.ts'
import type { LiveSession } from '#core/records/live.ts'
import { useCountdown } from '#ui/useCountdown.ts'
import { useTimer } from '#ui/useTimer.ts'
import { useToast } from '#ui/useToast.ts'
import type { LiveRoom } from '../room/live-room.ts'

/** Seconds that a break may last. Then the server ends the session. */
const LONGEST = 300
/** Milliseconds until a break that nobody has confirmed is asked for again. */
const RETRY = 5000

/** Seconds that are left of a break. */
export function breakLeft(pausedAt: string | null | undefined, now: number): number {
  const gone = Math.floor((now - Date.parse(pausedAt ?? '')) / 1000)
  return gone > 0 ? Math.max(0, LONGEST - gone) : LONGEST
}

interface Options {
  /** The host can't see their own stream. */
  isAway: () => boolean
  /** Reads how the session stands now; nothing when nobody can tell. */
  read: () => Promise<LiveSession | undefined>
}

/**
 * The host's breaks: those that they ask for, and those that begin and end by themselves while they are away. What is
 * wanted and what the server knows may differ for a moment; one request at a time brings them together.
 */
export function useBreak(room: LiveRoom, { isAway, read }: Options) {
  const { session } = room
  const { show } = useToast()
  const countdown = useCountdown()
  /** As the server knows it. */
  const isPaused = ref(false)
  const isByHand = ref(false)
  const isChanging = ref(false)
  /** Counts the changes: an answer that was on its way meanwhile is older. */
  let changes = 0

  function take(pauses: boolean, since?: string | null) {
    if (pauses === isPaused.value) return
    isPaused.value = pauses
    if (pauses) countdown.start(breakLeft(since, Date.now()))
    else countdown.stop()
  }
  take(session.value.status === 'paused', session.value.paused_at)
  isByHand.value = isPaused.value

  const wantsBreak = () => isByHand.value || isAway()
  const retrying = useTimer(() => void settle(), RETRY)

  /** As the host sees it. */
  const isOnBreak = computed(() => isPaused.value || isByHand.value)

  async function change(pauses: boolean): Promise<boolean> {
    const what = pauses ? 'pause' : 'resume'
    changes++
    try {
      await (pauses ? pauseSession : resumeSession)(room.id)
      take(pauses)
      return true
    } catch (error) {
      const { status, message } = Object(error) as Partial<ApiErrorShape>
      console.warn(`[Live] Could not ${what} session:`, status, message)
      // The answer may have got lost on its way.
      const now = await read()
      if (now) take(now.status === 'paused', now.paused_at)
      if (isPaused.value === pauses) return true
      // Whoever wants to be off the air is, whether the server knows it or not. Only its own refusal puts them back.
      if (pauses && !(now && isDecided(error))) {
        retrying.start()
        return false
      }
      isByHand.value = isPaused.value
      const line = `Could not ${what} session`
      if (!isAway() && room.isOpen()) show(now ? line : unclearOr(error, line), 'error')
      return false
    } finally {
      changes++
    }
  }
  async function settle() {
    if (isChanging.value) return
    isChanging.value = true
    while (room.isOpen() && wantsBreak() !== isPaused.value) if (!(await change(wantsBreak()))) break
    isChanging.value = false
  }
  watch(isAway, settle, { immediate: true })

  /** After a time without a connection. */
  async function catchUp() {
    const before = changes
    const now = await read()
    if (now && before === changes) take(now.status === 'paused', now.paused_at)
    void settle()
  }

  return {
    isPaused: isOnBreak,
    isChanging: readonly(isChanging),
    /** Sound and picture go out. Nobody is filmed who doesn't see it. */
    isOnAir: computed(() => !isPaused.value && !wantsBreak()),
    secondsLeft: countdown.left,
    toggle() {
      isByHand.value = !isOnBreak.value
      if (isByHand.value) countdown.start(LONGEST)
      void settle()
    },
    catchUp,
  }
}
