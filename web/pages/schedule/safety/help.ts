import { pressForHelp } from '#core/dates/own-help.ts'
import { offersHelp } from '#core/dates/safety.ts'
import { helpOf } from '#ui/dates/help-of.ts'
import { locate } from '#web/dates/locate.ts'
import type { DateItem } from '../lists/item.ts'

/** From any date that is to come, and from one that has begun: it may go wrong then. */
export const isHelpOffered = ({ id, status, context, _raw }: DateItem, now: number) =>
  helpOf(id) !== 'idle' || (status === 'Scheduled' && context === 'SCHEDULED') || offersHelp(_raw, now)

export const sendDiscreetHelp = ({ _raw }: DateItem) => pressForHelp(_raw, locate)
