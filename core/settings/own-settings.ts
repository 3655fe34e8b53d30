import { computed } from 'vue'
import { choice } from '../page/choice.ts'
import type { Reading } from '../page/reading.ts'
import { changedFields } from './changed-fields.ts'
import type { Settings } from './from-reply.ts'

type Changes = Partial<Settings>
const NOTHING: Changes = {}
const isIn = (changes: Changes, now: Changes) => !Object.keys(changedFields(changes, now)).length

/** A person's settings as they want them: what the service has, and what they have chosen since. */
export function settingsKeeper(
  saved: Reading<Changes>,
  /** Changes some settings, and leaves the others as they are. */
  send: (changes: Changes) => Promise<unknown>,
) {
  /** They hold from now on, also where the others could not be read. */
  function note(changes: Changes) {
    saved.recall({})
    saved.change(now => ({ ...now, ...changes }))
  }
  /** What isn't saved yet, of all switches: the newest request brings all of it. */
  const waiting: ReturnType<typeof choice<Changes>> = choice<Changes>(
    {
      value: computed(() => NOTHING),
      attempt: sending => saved.attempt(sending, now => isIn(waiting.value.value!, now)),
      become: note,
    },
    send,
  )

  return {
    value: computed(() => ({ ...saved.value.value, ...waiting.value.value })),
    note,
    /** For a switch: shown at once. Tells whether it was saved; not for one that another one has followed. */
    choose: (changes: Changes) => waiting.choose({ ...waiting.value.value, ...changes }),
    /** For a form, whose button tells what becomes of it. */
    async save(changes: Changes) {
      await saved.attempt(
        () => send(changes),
        now => isIn(changes, now),
      )
      note(changes)
    },
  }
}
