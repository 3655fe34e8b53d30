import { timeThere } from '#core/parties/hosting.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import type { ScheduledDate } from '#core/records/dates.ts'
import type { Party } from '#core/records/parties.ts'
import { photoAddress } from '#web/person/avatar-address.ts'
import { formatPartyDate, formatPartyDateTime } from './times.ts'

/** How many conversations and parties the page has room for. */
const SHOWN = 3
/** Characters of a message. */
const PREVIEW = 50
/** With more guests than this, a party is nearly full. */
const CROWDED = 40

/** A conversation as it comes: some records name the status differently. */
export type Conversation = Partial<ConversationSummary> & { is_online?: boolean; user_status?: string }

/** How the list of conversations marks what this person wrote themselves. */
const OWN = 'You: '

export function activityOf(conversation: Conversation) {
  const { other_user_name: name, last_message_content: last, online, is_online } = conversation
  const isOwn = !conversation.unread_count && !!last?.startsWith(OWN)
  const message = isOwn ? last?.slice(OWN.length) : last
  const status = conversation.status || conversation.user_status
  const isOnline = online === true || is_online === true || status === 'online' || status === 'in_call'
  return {
    title: isOwn ? `You wrote to ${name || 'someone'}` : `${name || 'Someone'} sent you a message`,
    subtitle: message ? `"${[...message].slice(0, PREVIEW).join('')}..."` : 'New conversation',
    avatar: photoAddress(conversation.other_user_avatar),
    name: name ?? '',
    online: isOnline,
    userStatus: status || (isOnline ? 'online' : 'offline'),
    action: 'reply',
    actionText: isOwn ? 'Write' : 'Reply',
    icon: 'chat',
    person: conversation.other_profile_secure_id,
  }
}
export type Activity = ReturnType<typeof activityOf>
export const activitiesOf = (conversations: readonly Conversation[]) =>
  conversations.slice(0, SHOWN).map(activityOf)

export type ComingDate = Partial<ScheduledDate> & {
  DateTime?: string
  Location?: ScheduledDate['location']
  other_user_name?: string
}

/** The first date that is still to come and wasn't called off, as a card. */
export function nextDateOf(dates: ComingDate[], now = Date.now()) {
  const timeOf = (date: ComingDate) => date.datetime || date.DateTime || ''
  const date = dates.find(
    date => Date.parse(timeOf(date)) > now && (!date.status || date.status === 'Scheduled'),
  )
  if (!date) return null
  const place = date.location ?? date.Location
  const eventName = place?.name || place?.address || 'Location TBD'
  return {
    partnerName: date.other_user_nickname || date.other_user_name || 'Your Date',
    partnerAvatar: photoAddress(date.other_user_avatar),
    eventName,
    dateTime: timeOf(date),
    location: place?.address || eventName,
    person: date.other_user_profile_secure_id,
  }
}
export type NextDate = NonNullable<ReturnType<typeof nextDateOf>>

const guestsOf = (party: Partial<Party>) => party.attendee_count ?? party.AttendeeCount ?? 0
const idOf = (party: Partial<Party>) => party.party_id ?? party.PartyId
const titleOf = (party: Partial<Party>) => party.party_title || party.PartyName
const timeOf = (party: Partial<Party>) => party.party_date || party.PartyDate
/** Its own clocks tell what is tonight, as they tell its times. */
const clockAt = ({ timezone }: Partial<Party>, now?: number) => new Date(timeThere(timezone ?? '', now))

export type Badge = 'Exclusive' | 'Selling Out' | 'New'
function badgeOf(party: Partial<Party>): Badge {
  if (party.is_exclusive) return 'Exclusive'
  return guestsOf(party) > CROWDED ? 'Selling Out' : 'New'
}

export const partyCardsOf = (parties: Partial<Party>[], now?: number) =>
  parties.slice(0, SHOWN).map(party => ({
    id: idOf(party),
    name: titleOf(party) || 'Party',
    dateTime: formatPartyDateTime(timeOf(party), clockAt(party, now)),
    location: party.address || party.Address || party.neighborhood || 'Location TBD',
    image: photoAddress(party.media_url || party.MediaUrl),
    badge: badgeOf(party),
  }))

/** The party that most people go to; the first of several. */
export function featuredOf(parties: Partial<Party>[], now?: number) {
  if (!parties.length) return null
  const party = parties.reduce((best, other) => (guestsOf(other) > guestsOf(best) ? other : best))
  return {
    id: idOf(party),
    name: titleOf(party) || 'Featured Party',
    attendeeCount: guestsOf(party),
    day: formatPartyDate(timeOf(party), clockAt(party, now)),
  }
}
export type FeaturedParty = NonNullable<ReturnType<typeof featuredOf>>
