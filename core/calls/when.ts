/** When a call was made. The service's times of calls are UTC, with or without saying so. */
export function dateOf(time?: string | null): Date | undefined {
  if (!time) return
  const date = new Date(/(Z|[+-]\d\d:?\d\d)$/i.test(time) ? time : `${time}Z`)
  return Number.isNaN(date.getTime()) ? undefined : date
}

/** "3:05 PM" */
export const formatTime = (time?: string | null): string =>
  dateOf(time)?.toLocaleTimeString('en-US', { hour: 'numeric', minute: '2-digit', hour12: true }) ?? ''
