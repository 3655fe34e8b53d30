/*
 * Picks tone, icon and title for the advice by its level; levels other than high and elevated
 * share the plain reminder.
 */
import type { ChatRiskContext } from '../records/chat.ts'

const looks = {
  high: { tone: 'bad', icon: 'gpp_maybe', title: 'Exercise Caution' },
  elevated: { tone: 'warn', icon: 'warning', title: 'Stay Safe' },
} as const
const other = { tone: 'pink', icon: 'shield', title: 'Safety Reminder' } as const

/** How grave the advice about a conversation looks. */
export const riskLook = (level: ChatRiskContext['risk_level']) =>
  level === 'high' || level === 'elevated' ? looks[level] : other
