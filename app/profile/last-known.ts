import { type Ref, shallowRef, watchEffect } from 'vue'
import { useFeatureGates } from '../trust/useFeatureGates.ts'

/** Something that the gates tell. While they are asked anew, what they last said stays on the screen. */
export function lastKnown<T>(
  read: (gates: ReturnType<typeof useFeatureGates>) => T,
): Readonly<Ref<T | undefined>> {
  const gates = useFeatureGates()
  const known = shallowRef<T>()
  watchEffect(() => {
    if (gates.loaded.value) known.value = read(gates)
  })
  return known
}
