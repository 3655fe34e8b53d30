import type { NotificationItem } from '#core/records/notifications.ts'
import { slot } from '../kit.ts'
import type { Person, World } from '../world.ts'

type Notice = Pick<NotificationItem, 'title'> &
  Partial<Pick<NotificationItem, 'body' | 'resource_type' | 'resource_id'>> & { type: string; from?: Person }

const MINUTE = 60_000
const noticesOf = slot(world => {
  const kept = new Map<number, NotificationItem[]>()
  const [ana, ben, cleo] = ['ana', 'ben', 'cleo'].map(nickname => world.find({ nickname }))
  if (ana && ben && cleo) {
    const earlier = (minutes: number, notice: Notice, is_read = false) => ({
      ...build(world, ana, notice),
      created_date: new Date(world.now() - minutes * MINUTE).toISOString(),
      is_read,
    })
    kept.set(ana.user_id, [
      earlier(12, { type: 'user_liked_you', title: 'Cleo likes you', resource_type: 'profile', from: cleo }),
      earlier(190, {
        type: 'trust_score_changed',
        title: 'Your trust score went up',
        body: 'People enjoyed meeting you. You are at 84 now.',
        resource_type: 'trust',
      }),
      earlier(
        60 * 26,
        { type: 'mutual_match', title: 'You and Ben like each other', resource_type: 'profile', from: ben },
        true,
      ),
    ])
  }
  return kept
})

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
  noticesOf(world).set(person.user_id, kept)
  return kept
}

/** Adds a notification to somebody's list and shows it at once where they are connected. */
export function notify(world: World, to: Person, notice: Notice) {
  const item = build(world, to, notice)
  noticesFor(world, to).unshift(item)
  world.emit(to, 'notification', item)
}
