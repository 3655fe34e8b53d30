import { effectScope, getCurrentScope, onScopeDispose, type Ref, ref, shallowRef } from 'vue'
import { isUnclear } from '../errors/unclear.ts'
import { within } from '../time/within.ts'
import { atSessionEnd } from './session-end.ts'
import { whenBack } from './when-back.ts'

/** Milliseconds for which an answer counts as current, unless something is known to have happened. */
const FRESH = 45_000
/** Milliseconds after which a question counts as lost: a stuck answer holds up nobody. */
const PATIENCE = 30_000
/** Milliseconds in which a slow service still does what it was asked, after nobody waits for its answer any more. */
const DELAY = 5_000

/** What makes each of them old. */
const all = new Set<() => void>()

/** After a time in which nothing was heard, or in which the person may have used another device. */
export function expireAll() {
  for (const expire of all) expire()
}
window.addEventListener('lu:reconnected', expireAll)
whenBack(expireAll)

/** It is certain that nothing has come of it, whatever went wrong. */
export class NotDone extends Error {
  constructor(cause: unknown) {
    super('', { cause })
  }
}

/**
 * What the service has, as far as this window knows. Made outside components it is one for all of them and lasts as long
 * as the session; made by a component it goes with it.
 */
export function reading<T>(ask: () => Promise<T>) {
  const value = shallowRef<T>()
  const error = shallowRef<unknown>()
  const isLoading = ref(false)
  const readAt = ref(0)

  /** Counts the questions: only the newest one's answer is taken. */
  let count = 0
  let latest = Promise.resolve(false)
  let isAsking = false
  /** Something has happened that the newest question may have missed. */
  let isOld = false
  let isAskedNow = false
  let changes: ((known: T) => T)[] = []
  let isBegun = false
  let viewers = 0

  async function answer(mine: number): Promise<boolean> {
    const found = await within(
      PATIENCE,
      ask().then(
        read => ({ read }),
        (failure: unknown) => ({ failure }),
      ),
    )
    if (mine !== count) return latest
    const isAwaited = isLoading.value
    isAsking = isLoading.value = false
    if (!found || 'failure' in found) {
      isOld = true
      // What nobody waited for stays as it was, until the next occasion.
      if (isAwaited) error.value = found?.failure ?? { isTimeout: true }
      return false
    }
    value.value = changes.reduce((known, change) => change(known), found.read)
    error.value = undefined
    readAt.value = Date.now()
    return true
  }
  function question(isAwaited: boolean): Promise<boolean> {
    if (isAwaited || value.value === undefined) {
      isLoading.value = true
      error.value = undefined
    }
    // Nothing can have happened since.
    if (isAskedNow) return latest
    isBegun = isAskedNow = isAsking = true
    queueMicrotask(() => {
      isAskedNow = false
    })
    isOld = false
    changes = []
    latest = answer(++count)
    return latest
  }

  /** Asks anew, for somebody who waits for it. Tells whether what is shown is up to date. */
  const read = () => question(true)
  /** Asks only where what is known may be out of date. */
  function refresh(): Promise<boolean> {
    if (isAsking && !isOld) return latest
    return isOld || Date.now() - readAt.value > FRESH ? question(false) : Promise.resolve(true)
  }
  /** Something has happened. It is read again at once where it is seen, otherwise as soon as it is. */
  function expire() {
    isOld = true
    // Before the first question, there may be nobody to ask for.
    if (viewers && isBegun) void question(false)
  }
  function forget() {
    count++
    latest = Promise.resolve(false)
    isBegun = isAsking = isAskedNow = isOld = isLoading.value = false
    value.value = error.value = undefined
    readAt.value = 0
  }

  all.add(expire)
  const stop = atSessionEnd(forget)
  if (getCurrentScope())
    onScopeDispose(() => {
      stop()
      forget()
      all.delete(expire)
    })

  return {
    /** Nothing until the first answer: an empty list is one that the service has. */
    value: value as Readonly<Ref<T | undefined>>,
    /** Why there was no answer to somebody who waited. */
    error: error as Readonly<Ref<unknown>>,
    isLoading: isLoading as Readonly<Ref<boolean>>,
    /** When the value was read last. */
    readAt: readAt as Readonly<Ref<number>>,
    read,
    refresh,
    expire,
    /** What the device has kept since the last time: shown until the service has answered. */
    recall(kept: T) {
      value.value ??= kept
    },
    /** What is known to have become of it. An answer on its way may not know: so `how` has to bear being done twice. */
    change(how: (known: T) => T) {
      if (value.value !== undefined) value.value = how(value.value)
      if (isAsking) changes.push(how)
    },
    /** What it is from now on, known for certain. */
    become(now: T) {
      value.value = now
      if (isAsking) changes.push(() => now)
    },
    /**
     * Does something to it. A lost answer or a refusal says nothing of what is: what the service has now tells whether it
     * `isDone`, here or by an earlier try. Otherwise it fails, with `NotDone` where the connection was lost before it arrived.
     */
    async attempt<Reply>(
      send: () => Promise<Reply>,
      isDone: (now: T) => boolean,
    ): Promise<Reply | undefined> {
      try {
        return await send()
      } catch (failure) {
        // It never left the device.
        if (Object(failure).isOffline || !(await read())) throw failure
        if (isDone(value.value as T)) return
        if (failure instanceof TypeError) throw new NotDone(failure)
        // It may still be done: whoever looks whether it was shouldn't find what was just read.
        if (isUnclear(failure)) setTimeout(expireAll, DELAY)
        throw failure
      }
    },
    /** It is seen from now on, until the returned function is called. */
    follow() {
      viewers++
      return () => void viewers--
    },
  }
}
export type Reading<T> = ReturnType<typeof reading<T>>

/** One reading for each id: a party, a profile, a date. */
export function readingsById<Id, T>(ask: (id: Id) => Promise<T>) {
  const known = new Map<Id, Reading<T>>()
  let scope = effectScope(true)
  atSessionEnd(() => {
    scope.stop()
    scope = effectScope(true)
    known.clear()
  })
  const of = (id: Id): Reading<T> => {
    // It belongs to all who look at it, and so to no component.
    const found = known.get(id) ?? scope.run(() => reading(() => ask(id)))!
    known.set(id, found)
    return found
  }
  return Object.assign(of, {
    /** Something has happened to one of them, and nobody knows to which. */
    expire() {
      for (const one of known.values()) one.expire()
    },
  })
}

interface Pages<Item> {
  items: Item[]
  isLast: boolean
}
/** A long list that comes by pages. Reading it again reads as much as is shown. */
export function readingByPages<Item>(askNext: (known: Item[]) => Promise<Pages<Item>>) {
  async function extend({ items }: Pages<Item>): Promise<Pages<Item>> {
    const next = await askNext(items)
    return { items: [...items, ...next.items], isLast: next.isLast || !next.items.length }
  }
  const list: Reading<Pages<Item>> = reading(async () => {
    const shown = list.value.value?.items.length ?? 0
    let found = await extend({ items: [], isLast: false })
    while (!found.isLast && found.items.length < shown) found = await extend(found)
    return found
  })
  return {
    ...list,
    /** For whoever has come to the end. */
    async more() {
      const known = list.value.value
      if (!known || known.isLast) return
      const longer = await extend(known)
      // Whatever was read meanwhile is newer, and its end may be another one.
      list.change(now => (now === known ? longer : now))
    },
  }
}
