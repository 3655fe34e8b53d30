import type { Settings } from './from-reply.ts'

type Changes = Partial<Settings>
type Name = keyof Settings

const namesOf = (changes: Changes) => Object.keys(changes) as Name[]
const pick = (from: Changes, names: Name[]): Changes =>
  Object.fromEntries(names.map(name => [name, from[name]]))

/**
 * Keeps what a person sees of their settings in step with what the backend has.
 *
 * `shown` is what they see; it may be reactive, and lead on to the device. `send` changes some settings at the
 * backend. `isOver` tells that the person has signed out: from then on, nothing of theirs is sent or shown.
 */
export function settingsKeeper(
  shown: Settings,
  send: (changes: Changes) => Promise<unknown>,
  isOver = () => false,
) {
  /** What the backend has, as far as it has said. */
  const held: Changes = { ...shown }
  /** Counts questions and changes, to tell which came first. */
  let moment = 0
  /** When a setting changed last, here or at the backend. */
  const changedAt = new Map<Name, number>()
  /** Requests on their way, each with the settings that it changes. */
  const sending = new Map<string, { names: Name[]; done: Promise<void> }>()

  const note = (names: Name[]) => names.forEach(name => void changedAt.set(name, ++moment))
  const isBeingSent = (name: Name) => [...sending.values()].some(({ names }) => names.includes(name))

  /** Shows changes without sending them. */
  function show(changes: Changes) {
    Object.assign(shown, changes)
    note(namesOf(changes))
  }

  /** Call it before the settings are read, and what it returns with the answer: that says nothing of what changed since. */
  function reading() {
    const asked = ++moment
    return (read: Changes) => {
      if (isOver()) return
      const isNews = (name: Name) => name in held && (changedAt.get(name) ?? 0) < asked && !isBeingSent(name)
      const news = pick(read, namesOf(read).filter(isNews))
      Object.assign(held, news)
      Object.assign(shown, news)
    }
  }

  async function sendNewest(names: Name[]): Promise<void> {
    const sent = pick(shown, names)
    let failure: { error: unknown } | undefined
    try {
      await send(sent)
      Object.assign(held, sent)
      note(names)
    } catch (error) {
      failure = { error }
    }
    if (isOver()) return
    // Whatever became of this one, the person wants something else by now.
    if (names.some(name => shown[name] !== sent[name])) return sendNewest(names)
    if (!failure) return
    Object.assign(shown, pick(held, names))
    throw failure.error
  }

  /**
   * Shows changes at once and sends them: one request at a time, then the newest values. If that fails, what the
   * backend took last is shown again. Of several calls that one request answers, only the first rejects.
   */
  function save(changes: Changes): Promise<void> {
    show(changes)
    const names = namesOf(changes)
    const line = names.join()
    const earlier = sending.get(line)
    if (earlier) return earlier.done.catch(() => {})
    const done = sendNewest(names).finally(() => sending.delete(line))
    sending.set(line, { names, done })
    return done
  }

  return { show, reading, save }
}
