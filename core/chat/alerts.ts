/*
 * Brings an alert from the backend, in either of its spellings, to one complete shape that the
 * chat can show without checking for gaps. Each field goes through `read`, which finds the first
 * spelling that has a value, and then through a small converter that settles its type and default.
 * `readAlert` does this for the whole alert and hands its own message, category and sender on to
 * `readReportContext`, where they fill in what the report context leaves out.
 */
import type { MessageSafetyAlert, SenderTrustSignals } from '../records/chat.ts'

/** Whom and what a report of a flagged message is about. */
export interface ReportContext {
  message_id?: number | string
  category: string
  sender_user_id: number | null
  excerpt: string
}

/** An alert as the chat keeps it, with everything filled in. */
export interface ShownAlert {
  message_id: number | string
  title: string
  warning: string
  category: string
  detection_category: string
  confidence_pct: number
  sender_trust_signals: SenderTrustSignals | null
  report_context: ReportContext | null
  /** What is known of the sender shows. */
  expanded: boolean
}

type Fields = Record<string, unknown>
/**
 * Arrays pass as well; they simply have none of the named fields.
 */
const isRecord = (given: unknown): given is Fields => typeof given === 'object' && given !== null

/** The first of these fields that is there. The detection writes some names in another way. */
const read = (given: Fields, ...names: string[]): unknown =>
  names.map(name => given[name]).find(value => value !== undefined && value !== null)
/**
 * Only undefined gets the default, which suffices after `read`, since that skips null. An empty
 * text counts as given and is kept.
 */
const text = (value: unknown, otherwise = '') => (value === undefined ? otherwise : String(value))
/**
 * Changes the type only: "5" stays text and 5 stays a number.
 */
const idOf = (value: unknown) => value as number | string | undefined
/**
 * What can't be read as a number becomes 0, so "12" gives 12 and "long" gives 0 instead of NaN.
 */
const numberOf = (value: unknown) => Number(value) || 0

/**
 * Anything but an object gives null, while an empty object gives a full result: tier 'new', no
 * badges and zeros.
 */
function readSignals(given: unknown): SenderTrustSignals | null {
  if (!isRecord(given)) return null
  const badges = read(given, 'badges', 'Badges')
  // The first spelling that isn't null or undefined decides, even when it is false: { gov_id:
  // false, GovId: true } means no badge. Without an object of badges, each one is false.
  const has = (...names: string[]) => isRecord(badges) && !!read(badges, ...names)
  return {
    tier: text(read(given, 'tier', 'Tier'), 'new'),
    badges: {
      liveness: has('liveness', 'Liveness'),
      phone: has('phone', 'Phone'),
      email: has('email', 'Email'),
      gov_id: has('gov_id', 'GovId', 'govId'),
    },
    account_age_days: numberOf(read(given, 'account_age_days', 'AccountAgeDays')),
    completed_dates: numberOf(read(given, 'completed_dates', 'CompletedDates')),
  }
}

interface Fallback {
  message_id?: number | string
  category?: string
  sender_user_id?: number | null
}

/** Null when it would name neither a message nor a person. */
export function readReportContext(given: unknown, fallback: Fallback): ReportContext | null {
  const context = isRecord(given) ? given : {}
  const message_id = idOf(read(context, 'message_id', 'MessageId')) ?? fallback.message_id
  const sender = read(context, 'sender_user_id', 'SenderUserId') ?? fallback.sender_user_id
  if (!message_id && !fallback.sender_user_id) return null
  // A sender of 0, or one that isn't a number, becomes null, so 0 never passes for a person's id.
  return {
    message_id,
    category: text(read(context, 'category', 'Category'), fallback.category || 'general'),
    sender_user_id: numberOf(sender) || null,
    excerpt: text(read(context, 'excerpt', 'Excerpt')),
  }
}

/** Null for an alert that says not which message it is about. */
export function readAlert(given: MessageSafetyAlert | null | undefined): ShownAlert | null {
  if (!isRecord(given)) return null
  const message_id = idOf(read(given, 'message_id', 'MessageId'))
  // An id of 0 is refused like a missing one.
  if (!message_id) return null
  const category = text(read(given, 'category', 'Category'), 'general')
  const sender = read(given, 'sender_id', 'SenderId', 'sender_user_id', 'SenderUserId')
  // The report context is built even when the alert brings none: then message, category and sender
  // are the alert's own.
  return {
    message_id,
    title: text(read(given, 'title', 'Title')),
    warning: text(read(given, 'warning', 'Warning')),
    category,
    detection_category: text(read(given, 'detection_category', 'DetectionCategory'), 'general'),
    confidence_pct: numberOf(read(given, 'confidence_pct', 'ConfidencePct', 'Confidence')),
    sender_trust_signals: readSignals(read(given, 'sender_trust_signals', 'SenderTrustSignals')),
    report_context: readReportContext(read(given, 'report_context', 'ReportContext'), {
      message_id,
      category,
      sender_user_id: numberOf(sender) || null,
    }),
    expanded: false,
  }
}
