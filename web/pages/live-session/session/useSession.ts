import { onScopeDispose, shallowReactive, watch } from 'vue'
import { shortText } from '#core/errors/short-text.ts'
import { isDecided } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import { fetchSession, redeemLink } from '#core/live/api.ts'
import type { LiveSession } from '#core/records/live.ts'
import type { OwnProfile } from '#core/records/profile.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useSeen } from '#web/frame/useSeen.ts'
import { enter } from '#web/live/enter.ts'
import { isLinkWanted } from '#web/navigation/ask-about-link.ts'
import { goTo } from '#web/navigation/go-to.ts'
import { readAddress } from './address.ts'

const REFRESH_INTERVAL_MS = 30_000

/** What the page shows: one of these regions. */
type StateId = 'loading-state' | 'session-state' | 'ended-state' | 'error-state'

const isOver = (error: unknown) => (error as ApiErrorShape).status === 404

/** The session that the page's address names. */
export function useSession() {
  const { id = '', key } = readAddress(location.search)
  const isLeft = useIsLeft()
  const isSeen = useSeen()
  const page = shallowReactive({
    shown: 'loading-state' as StateId,
    id,
    key,
    me: null as OwnProfile | null,
    session: null as LiveSession | null,
    /** When `session` was asked for, on the page's own clock: what the room has told since is newer. */
    askedAt: 0,
    /** The private link doesn't open the session to this person. */
    isRefused: false,
  })
  const end = () => {
    page.shown = 'ended-state'
  }

  let isRedeemed = !key
  /** False where the link leads nowhere. Rejects where nobody can tell yet. */
  async function redeemIfPresent(): Promise<boolean> {
    if (isRedeemed) return true
    try {
      const reply = await redeemLink(id, key!)
      if (isLeft()) return false
      isRedeemed = reply?.status !== 'ended'
    } catch (error) {
      const { status, detail } = error as ApiErrorShape
      // Neither a missing answer nor a fault of the service says anything about the link.
      if (isLeft() || !status || !isDecided(error)) throw error
      // It may have been replaced since it let this person in: they can stay.
      isRedeemed = await read().then(
        () => true,
        () => false,
      )
      if (isRedeemed || isLeft()) return isRedeemed
      page.isRefused = true
      useToast().show(shortText(detail, 'This private link is not valid for your account'), 'error')
    }
    if (!isRedeemed) end()
    return isRedeemed
  }

  async function read() {
    const askedAt = performance.now()
    const session = await fetchSession(id)
    if (!session) throw new Error('The session came without content')
    if (isLeft() || askedAt < page.askedAt) return
    Object.assign(page, { session, askedAt })
  }

  /** Somebody else may have written the link. */
  const mayJoin = () =>
    isLinkWanted(
      `Join this stream as ${page.me?.nick_name}?`,
      "The host and the others in it will see that it's you.",
      'Join',
    )
  const leave = () => {
    if (!isLeft()) goTo('live')
  }

  async function load() {
    page.shown = 'loading-state'
    try {
      page.me = await enter()
      if (!page.me || isLeft()) return
      if (!id) return end()
      if (key && !(await mayJoin())) return leave()
      if (!(await redeemIfPresent())) return
      await read()
      const isHost = page.session?.host_profile_secure_id === page.me.profile_secure_id
      if (!isHost && !(await mayJoin())) return leave()
      if (!isLeft()) page.shown = 'session-state'
    } catch (error) {
      if (isLeft()) return
      if (isOver(error)) end()
      else page.shown = 'error-state'
    }
  }

  /** Reads the session again. What can't be read stays as it was. */
  async function refresh() {
    try {
      await read()
    } catch (error) {
      if (isOver(error) && !isLeft()) end()
    }
  }
  /** Whether the session is over, as far as anybody answers. */
  const hasEnded = () => fetchSession(id).then(() => false, isOver)

  let timer: ReturnType<typeof setInterval> | undefined
  const stop = () => clearInterval(timer)
  watch([isSeen, () => page.shown], ([seen, shown], [wasSeen]) => {
    stop()
    if (!seen || shown !== 'session-state') return
    if (!wasSeen) void refresh()
    timer = setInterval(refresh, REFRESH_INTERVAL_MS)
  })
  onScopeDispose(stop)
  void load()

  return { page, load, refresh, hasEnded, end }
}
export type SessionPage = ReturnType<typeof useSession>
