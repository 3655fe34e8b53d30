import type { CalendarExport, ScheduledDate } from '../records/dates.ts'
import { placeWords } from './answers.ts'

const HOUR = 3_600_000
/** Octets that a line of a calendar file may have. */
const LINE = 75

/** A moment as calendars write it, in Greenwich time: no calendar moves it then, wherever it is opened. */
const stamp = (time: number) => new Date(time).toISOString().replace(/[-:]|\.\d+/g, '')

/** When a date begins and ends. A time without a zone stays one: it is that of wherever the calendar is opened. */
function spanOf(time: string): [from: string, to: string] {
  const isLocal = /T[\d:.]+$/.test(time)
  const begin = Date.parse(isLocal ? `${time}Z` : time)
  const write = (moment: number) => (isLocal ? stamp(moment).replace('Z', '') : stamp(moment))
  return [write(begin), write(begin + 2 * HOUR)]
}

/** A text inside a calendar file: it can't end its line or begin another one. */
const escaped = (text: string) => text.replace(/[\\;,]/g, '\\$&').replace(/\r\n|[\r\n\u2028\u2029]/g, '\\n')

/** Long lines go on in the next one, after a blank. No character is cut in two. */
function folded(line: string): string {
  const size = new TextEncoder()
  let [text, used] = ['', 0]
  for (const character of line) {
    const octets = size.encode(character).length
    if (used + octets > LINE) {
      text += '\r\n '
      used = 1
    }
    text += character
    used += octets
  }
  return text
}

type Entry = Pick<ScheduledDate, 'scheduled_date_id' | 'other_user_nickname' | 'datetime' | 'location'> &
  Partial<Pick<ScheduledDate, 'direction_instructions'>>

/** A date for anybody's calendar: two hours, with a reminder half an hour before. */
export function calendarEntry(date: Entry, now: number): Required<CalendarExport> {
  const [from, to] = spanOf(date.datetime)
  const title = `Date with ${date.other_user_nickname}`
  const { name, address } = placeWords(date.location)
  const place = [name, address].filter(Boolean).join(', ')
  const lines = [
    'BEGIN:VCALENDAR',
    'VERSION:2.0',
    'PRODID:-//Lumora//Dates//EN',
    'METHOD:PUBLISH',
    'BEGIN:VEVENT',
    `UID:date-${date.scheduled_date_id}@lumora`,
    `DTSTAMP:${stamp(now)}`,
    `DTSTART:${from}`,
    `DTEND:${to}`,
    `SUMMARY:${escaped(title)}`,
    place && `LOCATION:${escaped(place)}`,
    date.direction_instructions && `DESCRIPTION:${escaped(date.direction_instructions)}`,
    'BEGIN:VALARM',
    'ACTION:DISPLAY',
    `DESCRIPTION:${escaped(title)}`,
    'TRIGGER:-PT30M',
    'END:VALARM',
    'END:VEVENT',
    'END:VCALENDAR',
  ]
  const query = new URLSearchParams({
    action: 'TEMPLATE',
    text: title,
    dates: `${from}/${to}`,
    location: place,
  })
  return {
    ics_content: lines.flatMap(line => (line ? `${folded(line)}\r\n` : [])).join(''),
    filename: `date-${date.scheduled_date_id}.ics`,
    google_calendar_url: `https://calendar.google.com/calendar/render?${query}`,
  }
}
