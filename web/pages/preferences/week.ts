import type { AvailabilitySlot } from '#core/records/dates.ts'

/** When somebody has time for dates: at any time, or in weekly slots. */
export interface Week {
  mode: 'flexible' | 'slots'
  slots: AvailabilitySlot[]
}

export function weekIn(reply: unknown): Week {
  const entries = Array.isArray(reply) ? reply : []
  if (entries.length === 1 && entries[0]?.flexible === true) return { mode: 'flexible', slots: [] }
  return { mode: 'slots', slots: entries }
}

/** As the service takes it: whatever else the slots came with stays here. */
export const weekToSend = ({ mode, slots }: Week) => ({
  flexible: mode === 'flexible',
  slots:
    mode === 'flexible'
      ? []
      : slots.map(({ week_day, slot_start, slot_end }) => ({ week_day, slot_start, slot_end })),
})

export const newSlot = (): AvailabilitySlot => ({ week_day: 1, slot_start: '18:00', slot_end: '20:00' })

const minutes = (time: string) => {
  const [hour, minute] = time.split(':').map(part => Number(part) || 0)
  return hour! * 60 + (minute ?? 0)
}

/** The slot with what was left empty; nothing where it ends before it starts. */
export function completed({
  week_day,
  slot_start,
  slot_end,
}: AvailabilitySlot): AvailabilitySlot | undefined {
  const slot = { week_day, slot_start: slot_start || '18:00', slot_end: slot_end || '20:00' }
  return minutes(slot.slot_end) > minutes(slot.slot_start) ? slot : undefined
}
