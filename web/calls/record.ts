import { type CallsRecord, noCalls } from '#core/calls/record.ts'

/** The window's call as plain scripts can follow it: `changed` runs once after all that changed in one go. */
export function followedCalls(changed: () => void): CallsRecord {
  let isTold = true
  return new Proxy(noCalls(), {
    set(record, name, value) {
      if (Reflect.get(record, name) === value) return true
      if (isTold) queueMicrotask(tell)
      isTold = false
      return Reflect.set(record, name, value)
    },
  })
  function tell() {
    isTold = true
    changed()
  }
}
