import { formatDateTime as inWords } from '#ui/time.ts'

/** A moment in full. What is no date shows as it came. */
export const formatDateTime = (date: string | null | undefined) => inWords(date) || date || '—'
