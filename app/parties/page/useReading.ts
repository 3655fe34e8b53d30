import { ref, shallowRef } from 'vue'
import { useIsLeft } from '#ui/useIsLeft.ts'

/**
 * What a screen has from the server and may change itself. Only the answer to the latest question counts, and a change
 * makes every question before it an old one.
 */
export function useReading<T>(ask: () => Promise<T>) {
  const value = shallowRef<T>()
  const error = shallowRef<unknown>()
  const isReading = ref(false)
  /** When the value was read last. */
  const readAt = shallowRef<Date>()
  const isLeft = useIsLeft()

  let latest: Promise<boolean> | undefined
  let count = 0

  async function answer(mine: number): Promise<boolean> {
    const found = await ask().then(
      read => ({ read }),
      (failure: unknown) => ({ failure }),
    )
    if (isLeft()) return false
    if (mine !== count) return latest!
    isReading.value = false
    if ('failure' in found) {
      error.value = found.failure
      return false
    }
    error.value = undefined
    value.value = found.read
    readAt.value = new Date()
    return true
  }
  /** Tells whether what is shown is up to date now. Without an answer, it stays as it was. */
  function read(): Promise<boolean> {
    isReading.value = true
    latest = answer(++count)
    return latest
  }
  function change(next: T) {
    value.value = next
    if (isReading.value) void read()
  }
  return { value, error, isReading, readAt, read, change }
}
