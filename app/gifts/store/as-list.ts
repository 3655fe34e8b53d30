import { computed } from 'vue'
import type { Reading } from '#core/page/reading.ts'

/** A list of the service as a screen shows it: empty until it is there. */
export const asList = <Item>({ value, error, read }: Pick<Reading<Item[]>, 'value' | 'error' | 'read'>) => ({
  list: computed(() => value.value ?? []),
  loading: computed(() => !value.value && !error.value),
  failed: computed(() => !value.value && !!error.value),
  load: read,
})
