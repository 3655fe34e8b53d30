/** Nobody carries more. */
export const MAX_STATUSES = 10

type Change = (names: readonly string[]) => readonly string[]

interface Around {
  read(): Promise<readonly string[]>
  /** Replaces the whole list. */
  save(names: readonly string[]): Promise<unknown>
  show(names: readonly string[]): void
  /** The list came after it had been changed: what is shown is news to the search, too. */
  onLate?(): void
}

/**
 * The person's own statuses. A change shows at once. Since every save replaces the whole list, none goes out before the
 * list has been read, and one follows the other.
 */
export function ownStatuses({ read, save, show, onLate }: Around) {
  let names: readonly string[] = []
  let isRead = false
  /** Made before the list was there. */
  let early: { change: Change; saved: boolean }[] = []
  let changes = 0
  let reading: Promise<void> | undefined
  /** What others are to see, until the service has it. */
  let unsaved: readonly string[] | undefined
  let isSaving = false

  const set = (next: readonly string[]) => {
    names = next
    show(names)
  }

  async function sendUnsaved() {
    if (isSaving) return
    isSaving = true
    while (unsaved) {
      const sent = unsaved
      const isSaved = await save([...sent]).then(
        () => true,
        () => false,
      )
      if (unsaved !== sent) continue
      if (!isSaved) break
      unsaved = undefined
    }
    isSaving = false
  }
  function saveSoon() {
    unsaved = names
    void sendUnsaved()
  }

  async function readNow() {
    const before = changes
    const stored = await read()
    // A list that was there already has changed meanwhile: this answer may be the older one.
    if (isRead && (unsaved || changes !== before)) return
    const waited = early
    early = []
    isRead = true
    set(waited.reduce((list, { change }) => change(list), stored))
    if (waited.some(({ saved }) => saved)) saveSoon()
    if (waited.length) onLate?.()
  }
  /** Rejects when the list can't be had. The next change asks for it again. */
  function load(): Promise<void> {
    reading ??= readNow().finally(() => {
      reading = undefined
    })
    return reading
  }

  function apply(change: Change, saved = true) {
    changes++
    set(change(names))
    if (!isRead) {
      early.push({ change, saved })
      load().catch(() => {})
    } else if (saved) saveSoon()
  }

  return {
    load,
    /** For when the network is back. */
    tryAgain() {
      if (early.length) load().catch(() => {})
      else void sendUnsaved()
    },
    /** Adds it, or takes it away. False when there is no room for it. */
    toggle(name: string): boolean {
      const isThere = names.includes(name)
      if (!isThere && names.length >= MAX_STATUSES) return false
      apply(list => {
        const others = list.filter(other => other !== name)
        return isThere ? others : [...others, name].slice(0, MAX_STATUSES)
      })
      return true
    },
    replace: (next: readonly string[]) => apply(() => next.slice(0, MAX_STATUSES)),
    /** Only here: the stored list stays. */
    forget: () => apply(() => [], false),
  }
}
