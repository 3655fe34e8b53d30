// @vitest-environment node
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import type { DiscreetHelpRequest, ScheduledDate } from '../records/dates.ts'
import { calendarEntry } from './calendar-file.ts'
import { countdown } from './countdown.ts'
import { directionsTo } from './directions.ts'
import { callForHelp, type HelpState } from './help.ts'
import { asksSafetyCheck, isComingUp, offersHelp } from './safety.ts'
import { sortDates } from './tabs.ts'

const HOUR = 3_600_000
const MINUTE = 60_000
const NOW = Date.parse('2025-03-15T09:00:00Z')
/**
 * Negative values lie in the past.
 */
const after = (ms: number) => new Date(NOW + ms).toISOString()
const date = (ms: number, more: Partial<ScheduledDate> = {}): ScheduledDate => ({
  scheduled_date_id: 7,
  other_user_nickname: 'Jonas',
  datetime: after(ms),
  location: null,
  status: 'Scheduled',
  ...more,
})

// Hours and days are rounded down, so each label begins exactly at its limit. 47 hours are one
// whole day and still "Tomorrow"; 167 hours are 6 days; at 168 the count reaches 7 and nothing is
// announced. One millisecond past the start gives -1 hours, which is nothing too.
test.each([
  [-1, undefined],
  [30 * MINUTE, 'Starting soon'],
  [HOUR, 'In 1h'],
  [24 * HOUR - MINUTE, 'In 23h'],
  [24 * HOUR, 'Tomorrow'],
  [47 * HOUR, 'Tomorrow'],
  [48 * HOUR, 'In 2 days'],
  [7 * 24 * HOUR - HOUR, 'In 6 days'],
  [7 * 24 * HOUR, undefined],
])('a date in %i ms is announced as %s', (ms, text) => {
  expect(countdown(after(ms), NOW)?.text).toBe(text)
})

test('what helps before and on a date shows in its own time, and never for a cancelled one', () => {
  // Gives the names of whatever is shown, in the fixed order tip, check, help.
  const shown = (ms: number, status?: ScheduledDate['status']) => {
    const one = { datetime: after(ms), status }
    const all = { tip: isComingUp(one, NOW), check: asksSafetyCheck(one, NOW), help: offersHelp(one, NOW) }
    return Object.entries(all).flatMap(([name, isShown]) => (isShown ? name : []))
  }
  // The limits belong to the windows: the tip shows from exactly 24 hours before, check and help
  // from exactly 2 hours before. Once the date has begun only help is left, and it has ended by a
  // millisecond past 24 hours.
  expect(shown(24 * HOUR + 1)).toEqual([])
  expect(shown(24 * HOUR)).toEqual(['tip'])
  expect(shown(2 * HOUR + 1)).toEqual(['tip'])
  expect(shown(2 * HOUR)).toEqual(['tip', 'check', 'help'])
  expect(shown(-HOUR, 'Scheduled')).toEqual(['help'])
  // The other one can't take the call for help away.
  expect(shown(-HOUR, 'Completed')).toEqual(['help'])
  expect(shown(-24 * HOUR - 1)).toEqual([])
  // `Completed` hides help before the start, though not after it.
  for (const status of ['Cancelled', 'Completed'] as const) expect(shown(HOUR, status)).toEqual([])
  // An empty time parses to NaN, which must not count as coming up.
  expect(isComingUp({ datetime: '' }, NOW)).toBe(false)
})

test('a date is ahead or behind; one that began this moment is behind', () => {
  // Date 4 has a status that the type doesn't know, hence the cast, and it lands in neither list.
  // Date 3 is still ahead by its time, but being cancelled puts it into the history.
  const dates = [
    date(HOUR, { scheduled_date_id: 1 }),
    date(0, { scheduled_date_id: 2 }),
    date(HOUR, { scheduled_date_id: 3, status: 'Cancelled' }),
    date(HOUR, { scheduled_date_id: 4, status: 'Postponed' as 'Scheduled' }),
    date(-HOUR, { scheduled_date_id: 5, status: 'Completed' }),
  ]
  const { upcoming, history } = sortDates(dates, NOW)
  expect(upcoming.map(one => one.scheduled_date_id)).toEqual([1])
  expect(history.map(one => one.scheduled_date_id)).toEqual([2, 3, 5])
})

test.each([
  [{ name: 'Café', address: 'Rue', lat: 48.8566, lng: 2.3522 }, '48.8566,2.3522'],
  [{ name: 'Diner', address: '5 Main St & 2nd' }, '5%20Main%20St%20%26%202nd'],
  [{ name: 'The Pier', address: '', lat: 0, lng: null }, 'The%20Pier'],
])('the way to a place is asked for by the best that is known of it', (place, goal) => {
  // Coordinates come before the address, and the address before the name. The Pier has a latitude
  // of 0 but no longitude, and its address is empty, so its name is used.
  expect(directionsTo(place)).toBe(`https://www.google.com/maps/dir/?api=1&destination=${goal}`)
})

test('a calendar file holds the moment itself, and nothing that somebody wrote can add lines to it', () => {
  // This comes to 167 octets, with characters of one, two and four octets, so the line must be
  // folded and a cut could fall inside a character.
  const name = 'Müller; Söhne, Café 🌹 '.repeat(6).trim()
  const entry = calendarEntry(
    date(HOUR, {
      location: { name, address: 'Mill Lane\r\nEND:VEVENT' },
      direction_instructions: 'North gate\nthen left',
    }),
    NOW,
  )
  const lines = entry.ics_content.split('\r\n')
  // The limit counts octets, not characters, and includes the blank that begins a continued line.
  expect(Math.max(...lines.map(line => new TextEncoder().encode(line).length))).toBeLessThanOrEqual(75)
  // Folding can cut a text anywhere, so the lines are put together again before they are searched.
  const whole = entry.ics_content.replaceAll('\r\n ', '').split('\r\n')
  expect(whole).toContain('DTSTART:20250315T100000Z')
  expect(whole).toContain('DESCRIPTION:North gate\\nthen left')
  // The one match is the entry's own end. The line break in the address has become a written `\n`,
  // so its "END:VEVENT" stays inside the place.
  expect(whole.filter(line => line === 'END:VEVENT')).toHaveLength(1)
  const place = whole.find(line => line.startsWith('LOCATION:'))!
  // The comma that links name and address is escaped along with those inside the name.
  expect(place).toBe(`LOCATION:${name.replace(/[;,]/g, '\\$&')}\\, Mill Lane\\nEND:VEVENT`)
  expect(new URL(entry.google_calendar_url).searchParams.get('dates')).toBe(
    '20250315T100000Z/20250315T120000Z',
  )
  // A time without a zone keeps its clock reading and gets no Z. Two hours after 23:30 is 01:30 on
  // the next day, whatever zone the test runs in.
  const { ics_content } = calendarEntry(date(0, { datetime: '2025-03-15T23:30' }), NOW)
  expect(ics_content).toContain('DTSTART:20250315T233000\r\nDTEND:20250316T013000\r\n')
})

describe('a call for help', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  // Stands for a phone or a service that doesn't answer at all.
  const never = () => new Promise<never>(() => {})
  const place = { name: 'Boathouse', address: '12 Mill Lane' }
  function newCall(send: () => Promise<unknown>, locate: () => Promise<{ lat: number; lng: number } | null>) {
    const states: HelpState[] = []
    const sent: DiscreetHelpRequest[] = []
    const call = callForHelp({
      place,
      locate,
      // Noted before the outcome is known, so `sent` counts attempts, including those that fail.
      send(request) {
        sent.push(request)
        return send()
      },
      onChange: state => void states.push(state),
    })
    return { call, states, sent }
  }

  test('goes out after five seconds, whatever the phone still asks about its position', async () => {
    const { call, states, sent } = newCall(async () => {}, never)
    call.press()
    await vi.advanceTimersByTimeAsync(4999)
    expect(sent).toEqual([])
    await vi.advanceTimersByTimeAsync(1)
    // The position is still open after five seconds, so the call goes without it, and the agreed
    // place has to tell where.
    expect(sent).toEqual([{ latitude: null, longitude: null, location_context: place }])
    // A press after the call got through starts nothing new.
    call.press()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(states).toEqual(['calling', 'sent'])
    expect(sent).toHaveLength(1)
  })

  test('without a network it says so at once, goes on trying, and says when it is through', async () => {
    let isOffline = true
    const position = { lat: 52.5, lng: 13.4 }
    const { call, states, sent } = newCall(
      async () => {
        if (isOffline) throw new Error('offline')
      },
      async () => position,
    )
    call.press()
    // The position is there at once, so there is no wait of five seconds. Advancing by 0 only lets
    // the pending promises run.
    await vi.advanceTimersByTimeAsync(0)
    expect(states).toEqual(['calling', 'failed'])
    await vi.advanceTimersByTimeAsync(7000)
    // The first attempt and two more that the call made by itself. `retry` then makes the fourth
    // without waiting, and success ends the series.
    expect(sent).toHaveLength(3)
    isOffline = false
    call.retry()
    await vi.advanceTimersByTimeAsync(0)
    expect(states.at(-1)).toBe('sent')
    expect(sent.at(-1)).toMatchObject({ latitude: 52.5, longitude: 13.4 })
    await vi.advanceTimersByTimeAsync(60_000)
    expect(sent).toHaveLength(4)
  })

  test('without an answer it is told as failed ten seconds after the press; a late answer still counts', async () => {
    const answers: (() => void)[] = []
    const { call, states, sent } = newCall(() => new Promise<void>(resolve => answers.push(resolve)), never)
    call.press()
    await vi.advanceTimersByTimeAsync(9999)
    expect(states).toEqual(['calling'])
    await vi.advanceTimersByTimeAsync(1)
    expect(states).toEqual(['calling', 'failed'])
    // Brings the clock to 16 seconds, by which time a second attempt is out. The answer to the
    // first one settles the call, though the second is never answered.
    await vi.advanceTimersByTimeAsync(6000)
    expect(sent).toHaveLength(2)
    answers[0]!()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(states).toEqual(['calling', 'failed', 'sent'])
    expect(sent).toHaveLength(2)
  })

  test('is given up only when it is refused for good, until the next press', async () => {
    // 503 and 401 are tried again, while 404 ends the call as refused. Two failures in a row are
    // told only once, and 200 is left for the second press.
    const answers = [503, 401, 404, 200]
    const { call, states, sent } = newCall(async () => {
      const status = answers.shift()!
      if (status >= 400) throw { status }
    }, never)
    call.press()
    await vi.advanceTimersByTimeAsync(60_000)
    expect([states, sent.length]).toEqual([['calling', 'failed', 'refused'], 3])
    call.press()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(states.slice(3)).toEqual(['calling', 'sent'])
  })

  test('is made once even by somebody who leaves the screen at once, and then no more', async () => {
    const { call, states, sent } = newCall(() => Promise.reject(new Error('offline')), never)
    call.press()
    // Leaving doesn't stop the first attempt, which still goes out after its wait for the
    // position. Its failure is neither told nor followed by another try.
    call.end()
    await vi.advanceTimersByTimeAsync(60_000)
    expect(sent).toHaveLength(1)
    expect(states).toEqual(['calling'])
  })
})
