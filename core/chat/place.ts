import type { ChatMessage } from '../records/chat.ts'

export interface ChatPlace {
  lat: number
  lng: number
  label?: string
}

const isNumber = (value: unknown) => value !== null && value !== '' && Number.isFinite(Number(value))

function written(content: string): Partial<ChatPlace> {
  const plain = /^\s*Location:\s*(-?[\d.]+)\s*,\s*(-?[\d.]+)\s*$/i.exec(content)
  if (plain) return { lat: Number(plain[1]), lng: Number(plain[2]) }
  try {
    return Object(JSON.parse(content))
  } catch {
    return {}
  }
}

/** Where a message says that somebody is. The writer's device wrote it: only two numbers count. */
export function placeOf({
  latitude,
  longitude,
  content,
}: Pick<ChatMessage, 'latitude' | 'longitude' | 'content'>): ChatPlace | undefined {
  const { lat, lng, label } = written(content)
  const name = typeof label === 'string' && label.trim() ? { label } : {}
  for (const [north, east] of [
    [latitude, longitude],
    [lat, lng],
  ])
    if (isNumber(north) && isNumber(east)) return { lat: Number(north), lng: Number(east), ...name }
}

/** The place on a public map. */
export const mapAddress = ({ lat, lng }: ChatPlace): string => `https://www.google.com/maps?q=${lat},${lng}`
