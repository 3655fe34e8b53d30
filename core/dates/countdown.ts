const HOUR = 3_600_000

export interface Countdown {
  text: string
  kind: 'urgent' | 'soon' | 'tomorrow' | 'later'
}

/** How soon a date is, in whole hours and days from now. Nothing once it has begun, or a week ahead. */
export function countdown(time: string | null | undefined, now = Date.now()): Countdown | undefined {
  const hours = Math.floor((new Date(time ?? '').getTime() - now) / HOUR)
  if (!(hours >= 0)) return
  const days = Math.floor(hours / 24)
  if (hours < 1) return { text: 'Starting soon', kind: 'urgent' }
  if (hours < 24) return { text: `In ${hours}h`, kind: 'soon' }
  if (days === 1) return { text: 'Tomorrow', kind: 'tomorrow' }
  if (days < 7) return { text: `In ${days} days`, kind: 'later' }
}
