/*
 * Keeps a list of notifications for each person and sends new ones to those who are connected. A
 * short notice passes through `notify`, which checks the receiver's settings, has `build` fill it
 * up to a whole item, puts that first in the list and emits it. The lists live in one map per
 * world, keyed by user id, and nothing sorts them: their order comes from adding at the front.
 * Messages take a path of their own, which folds unread notices from one writer into one before it
 * calls `notify`.
 */
import type { NotificationItem } from '#core/records/notifications.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

/**
 * What callers hand in: the title and type are a must, and `build` has a default for whatever else
 * is left out.
 */
type Notice = Pick<NotificationItem, 'title'> &
  Partial<Pick<NotificationItem, 'body' | 'resource_type' | 'resource_id' | 'unread_count'>> & {
    type: string
    /**
     * Becomes the `actor` of the finished item; the whole person is never copied into it.
     */
    from?: Person
  }

const MINUTE = 60_000
const noticesOf = slot(world => {
  const kept = new Map<number, NotificationItem[]>()
  const [ana, ben, cleo] = ['ana', 'ben', 'cleo'].map(nickname => world.find({ nickname }))
  if (ana && ben && cleo) {
    // Overrides the time and read state that `build` has set, so the spread has to come first.
    const earlier = (minutes: number, notice: Notice, is_read = false) => ({
      ...build(world, ana, notice),
      created_date: new Date(world.now() - minutes * MINUTE).toISOString(),
      is_read,
    })
    // Written newest first, as nothing sorts it later: 12, 179, 190, 1548 (60 × 25.8), 1560 and
    // 11520 minutes ago.
    kept.set(ana.user_id, [
      earlier(12, { type: 'user_liked_you', title: 'Cleo likes you', resource_type: 'profile', from: cleo }),
      earlier(179, {
        type: 'new_message',
        title: 'Cleo wrote to you',
        body: 'You would be in good company 💃',
        resource_type: 'message',
        resource_id: cleo.user_id,
        unread_count: 2,
        from: cleo,
      }),
      earlier(190, {
        type: 'trust_score_changed',
        title: 'Your trust score went up',
        body: 'People enjoyed meeting you. You are at 84 now.',
        resource_type: 'trust',
      }),
      earlier(60 * 25.8, { type: 'gift_received', title: 'Ben sent you a gift', body: 'Rose', from: ben }),
      earlier(
        60 * 26,
        { type: 'mutual_match', title: 'You and Ben like each other', resource_type: 'profile', from: ben },
        true,
      ),
      earlier(
        60 * 24 * 8,
        { type: 'gift_received', title: 'Ben sent you a gift', body: 'Bouquet', from: ben },
        true,
      ),
    ])
  }
  return kept
})

/**
 * The order of the spread matters. Defaults stand before `...notice`, so a notice may replace
 * them, even with null: a `resource_id` of null stays null although `from` is given. Time, read
 * state and actor stand after it and cannot be replaced.
 */
const build = (world: World, to: Person, { from, ...notice }: Notice): NotificationItem => ({
  id: world.newId(),
  body: null,
  resource_type: null,
  resource_id: from?.profile_secure_id ?? null,
  ...notice,
  created_date: new Date(world.now()).toISOString(),
  is_read: false,
  actor: from
    ? {
        nickname: from.profile.nick_name,
        avatar_url: from.profile.primary_photo_url ?? null,
        profile_secure_id: from.profile_secure_id,
      }
    : null,
  target_profile_secure_id: to.profile_secure_id,
})

/** Somebody's notifications, newest first. */
export function noticesFor(world: World, person: Person): NotificationItem[] {
  const kept = noticesOf(world).get(person.user_id) ?? []
  // A first, empty list has to be stored as well, since callers change the returned array in place
  // and `notify` would otherwise add to a list that nobody keeps.
  noticesOf(world).set(person.user_id, kept)
  return kept
}

/** Which setting turns off what, by the beginning of its type. */
const switches = {
  user_liked_you: 'notify_likes',
  mutual_match: 'match_notifications',
  new_message: 'message_notifications',
  invitation_: 'notify_date_invites',
  date_: 'notify_date_invites',
  party_: 'notify_party_invites',
  gift_: 'notify_gifts',
  trust_: 'notify_trust_updates',
} as const
/**
 * A type that matches no beginning is wanted. For example, `party_join_approved` begins with
 * `party_` and so depends on `notify_party_invites`.
 */
const wants = ({ settings }: Person, type: string) =>
  Object.entries(switches).every(([begin, name]) => !type.startsWith(begin) || settings[name])

/**
 * Adds a notification to somebody's list and shows it at once where they are connected, unless they have turned that
 * kind off.
 */
export function notify(world: World, to: Person, notice: Notice) {
  // What is turned off is not stored either, so turning it on later does not bring it back.
  if (!wants(to, notice.type)) return
  const item = build(world, to, notice)
  noticesFor(world, to).unshift(item)
  world.emit(to, 'notification', item)
}

/**
 * The type is compared too, so that a gift or a like from the same person is left alone.
 */
const isFrom =
  (writer: Person) =>
  ({ type, actor }: NotificationItem) =>
    type === 'new_message' && actor?.profile_secure_id === writer.profile_secure_id

/** Whoever is away finds one notice for all that somebody writes to them meanwhile. */
export function notifyOfMessage(world: World, from: Person, to: Person, body: string) {
  if (world.online(to)) return
  const kept = noticesFor(world, to)
  const at = kept.findIndex(item => !item.is_read && isFrom(from)(item))
  // Without the check for -1, `splice` would count from the end and take out the oldest notice.
  const [earlier] = at < 0 ? [] : kept.splice(at, 1)
  // The new notice carries the count on: after an unread one with a count of 2 it says 3, and
  // after none it says 1.
  notify(world, to, {
    type: 'new_message',
    title: `${from.profile.nick_name} wrote to you`,
    body,
    resource_type: 'message',
    resource_id: from.user_id,
    unread_count: (earlier?.unread_count ?? 0) + 1,
    from,
  })
}

/** Who has read the messages has read the notices of them. */
export function readNoticesOfMessages(world: World, reader: Person, writer: Person) {
  for (const item of noticesFor(world, reader).filter(isFrom(writer))) item.is_read = true
}

/** Nobody is reminded of somebody whom they have blocked. */
export function dropNoticesOf(world: World, reader: Person, other: Person) {
  // Notices without an actor stay, since undefined differs from every id.
  const others = noticesFor(world, reader).filter(
    ({ actor }) => actor?.profile_secure_id !== other.profile_secure_id,
  )
  noticesOf(world).set(reader.user_id, others)
}
