/*
 * Builds warnings about suspicious text messages for the person who receives them. The wording of
 * a message is matched to a risk, which selects the title and advice, and facts about the sender
 * are added. This happens once as a message arrives, when the alert is emitted, and again on
 * request for a whole conversation. Alerts are computed anew each time and not stored here.
 */
import type { MessageSafetyAlert } from '#core/records/chat.ts'
import type { ModerationCategory } from '#core/records/reports.ts'
import type { Person, World } from '../world.ts'
import { completedDates } from './dates.ts'
import { screen } from './flags.ts'
import { type Kept, talkOf } from './messages.ts'
import { publicProfile } from './public-profile.ts'
import { type Risk, riskIn } from './risk.ts'

const DAY = 24 * 3600_000

/**
 * Being a Record over Risk, this must get an entry whenever a new sign is added. The category can
 * differ from the risk: personal_info_request is reported as 'phone_sharing'.
 */
const words: Record<Risk, { category: ModerationCategory; title: string; warning: string }> = {
  financial_request: {
    category: 'financial_request',
    title: 'This message asks for money',
    warning: 'Keep yours until you have met and know each other well.',
  },
  contact_redirect: {
    category: 'contact_redirect',
    title: 'This message leads elsewhere',
    warning: 'Nobody can help you there. Stay here until you have met.',
  },
  personal_info_request: {
    category: 'phone_sharing',
    title: 'This message asks for private things',
    warning: 'You decide what somebody knows of you, and when.',
  },
}

function alertOf(world: World, { id, type, content, from, to }: Kept): MessageSafetyAlert | undefined {
  const risk = type === 'text' ? riskIn(content) : undefined
  if (!risk) return
  const { trust_tier, verification_badges } = publicProfile(world, from, to)
  // Without a creation date this is NaN, which the `|| 0` below turns into an age of 0 days.
  const age = world.now() - Date.parse(from.profile.created_date ?? '')
  return {
    message_id: id,
    ...words[risk],
    detection_category: risk,
    confidence_pct: 90,
    sender_id: from.user_id,
    sender_trust_signals: {
      tier: trust_tier,
      badges: verification_badges,
      account_age_days: Math.floor(age / DAY) || 0,
      completed_dates: completedDates(world, from),
    },
    report_context: {
      message_id: id,
      category: words[risk].category,
      sender_user_id: from.user_id,
      excerpt: content.slice(0, 120),
    },
  }
}

/** What is suspicious in what the other person has written. */
export const alertsFor = (world: World, me: Person, other: Person): MessageSafetyAlert[] =>
  talkOf(world, me, other).flatMap(message => (message.from === other && alertOf(world, message)) || [])

/** Tells administrators of a suspicious message, and whoever gets it unless they don't want to know. */
export function warn(world: World, message: Kept) {
  // Runs ahead of the receiver's setting and regardless of it; switching the warnings off silences
  // just the alert below.
  screen(world, message)
  const alert = message.to.settings.ai_moderation_enabled && alertOf(world, message)
  if (alert) world.emit(message.to, 'message_safety_alert', alert)
}
