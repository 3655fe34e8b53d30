import { computed, ref, watch } from 'vue'
import type { ChatMessage } from '#core/records/chat.ts'

/** Messages that are drawn with each step beyond the first ones, which fill the screen. */
const STEP = 3
/** Pixels that a message is taken for as long as it hasn't been drawn, and that the smallest of them needs. */
const GUESS = 64
const SMALL = 58
/** Screens of messages that are drawn at most, if all are small. */
const SCREENS = 7

export const keyOf = ({ client_id, id }: ChatMessage): string => client_id ?? String(id)

/**
 * Which part of a long thread is drawn: what is in sight and a few screens around it. Messages above are left out;
 * those below leave room of their height.
 */
export function useDrawnPart(messages: () => readonly ChatMessage[]) {
  /** Messages after the drawn ones. Counted from the end, the part stays the same when older ones come. */
  const after = ref(0)
  const first = Math.ceil(window.innerHeight / SMALL)
  const count = ref(first)
  const heights = new Map<string, number>()

  const end = computed(() => Math.max(0, messages().length - after.value))
  const start = computed(() => Math.max(0, end.value - count.value))
  const roomAfter = computed(() =>
    messages()
      .slice(end.value)
      .reduce((room, message) => room + (heights.get(keyOf(message)) ?? GUESS), 0),
  )

  const most = SCREENS * first

  /** `measure` gives the height of a drawn row. */
  function drawOlder(measure: (key: string) => number | undefined) {
    if (!start.value) return
    const wanted = Math.min(count.value + STEP, end.value)
    const dropped = Math.max(0, wanted - most)
    for (const message of messages().slice(end.value - dropped, end.value)) {
      const key = keyOf(message)
      const height = measure(key)
      if (height) heights.set(key, height)
    }
    after.value += dropped
    count.value = wanted - dropped
  }
  function drawNewer() {
    const step = Math.min(STEP, after.value)
    after.value -= step
    count.value = Math.min(count.value + step, most)
  }
  /** Draws the end, or what is around one message. */
  function drawAt(index = messages().length) {
    after.value = Math.max(0, messages().length - index - first / 2)
    count.value = first
  }

  // Somebody reads further up: what is new at the end isn't drawn yet.
  watch(
    () => messages().at(-1),
    (last, before) => {
      if (!after.value || !before || last === before) return
      const known = messages().findLastIndex(message => keyOf(message) === keyOf(before))
      if (known >= 0) after.value += messages().length - 1 - known
    },
    { flush: 'sync' },
  )

  return { start, end, after, roomAfter, drawOlder, drawNewer, drawAt }
}
