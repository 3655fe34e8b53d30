/*
 * Builds the lists for a birthday's pickers: months count from 1, and years are worked out anew on
 * each call.
 */
import { birthYears } from '#core/signup/birthday.ts'

const names = 'January February March April May June July August September October November December'

/** What the birthday's pickers offer. */
export const months = names.split(' ').map((label, i) => ({ value: i + 1, label }))
/**
 * Always 31, whatever the month.
 */
export const days = Array.from({ length: 31 }, (_, i) => ({ value: i + 1, label: String(i + 1) }))
export const years = () => birthYears().map(year => ({ value: year, label: String(year) }))
