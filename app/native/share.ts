/*
 * Words what is to be shared and passes it to the phone's share sheet. Calls to that sheet run
 * through offer, which turns the plugin's answer into one of three outcomes; share narrows them to
 * a yes or no. Only shareLink goes on to other ways when the sheet fails.
 */
import { useClipboard } from './clipboard.ts'
import { hasPlugin, plugin } from './phone.ts'

interface Shared {
  title: string
  text?: string
  url?: string
  /** Android shows it above the sheet. */
  dialogTitle: string
}
interface SharePlugin {
  canShare(): Promise<{ value: boolean }>
  share(what: Shared): Promise<unknown>
}
const sheet = () => plugin<SharePlugin>('Share')

async function canShare(): Promise<boolean> {
  try {
    return hasPlugin('Share') && (await sheet().canShare()).value
  } catch {
    return false
  }
}

/** Opens the phone's share sheet. Somebody may close it again without sharing. */
async function offer(what: Shared): Promise<'shared' | 'canceled' | 'failed'> {
  if (!hasPlugin('Share')) return 'failed'
  try {
    await sheet().share(what)
    return 'shared'
  } catch (error) {
    const { errorMessage, message } = error as { errorMessage?: string; message?: string }
    // The plugin rejects when the sheet is closed, and only this exact text tells that from a
    // failure. The text may stand in either field.
    if ((errorMessage ?? message) === 'Share canceled') return 'canceled'
    console.error('[Share] error:', error)
    return 'failed'
  }
}
/** Tells whether something was shared. */
const share = async (what: Shared): Promise<boolean> => (await offer(what)) === 'shared'

/** Hands over a link in whatever way there is: the phone's sheet, the web view's own, the clipboard. Rejects without any. */
async function shareLink(link: Shared & { url: string }): Promise<'shared' | 'canceled' | 'copied'> {
  const outcome = await offer(link)
  // Somebody who closed the sheet has decided, so only a failure leads on to the next way.
  if (outcome !== 'failed') return outcome
  // The title of the dialog is meant for the plugin alone and is left out of what the web view
  // gets.
  const { dialogTitle: _, ...page } = link
  if (!navigator.share) {
    // If copying fails as well, its rejection goes to the caller, as no way is left.
    await useClipboard().copy(link.url)
    return 'copied'
  }
  try {
    await navigator.share(page)
    return 'shared'
  } catch (error) {
    // A browser reports a closed sheet as AbortError. Other errors are passed on.
    if ((error as Error).name === 'AbortError') return 'canceled'
    throw error
  }
}

async function shareProfile({ nickname, bio }: { nickname?: string | null; bio?: string | null }) {
  // An empty nickname counts as missing too, so the title then reads "Check out this profile on
  // Lumora".
  const name = nickname || 'this profile'
  await share({
    title: `Check out ${name} on Lumora`,
    text: bio ? `${name}: "${bio}"` : `Meet ${name} on Lumora`,
    dialogTitle: 'Share Profile',
  })
}

async function shareParty(party: { id?: string | number; title?: string; location?: string }) {
  // Each part may be missing: with only the place "Porto" the text is "Join a party on Lumora at
  // Porto".
  const { id, title, location } = party
  await share({
    title: title || 'Party on Lumora',
    text: `Join ${title ? `"${title}"` : 'a party'} on Lumora${location ? ` at ${location}` : ''}`,
    url: id ? `${__SITE_ORIGIN__}/parties?party=${encodeURIComponent(id)}` : __SITE_ORIGIN__,
    dialogTitle: 'Share Party',
  })
}

async function shareInvite() {
  await share({
    title: 'Join me on Lumora',
    text: "I'm on Lumora — the safe dating app with real trust scores. Join me!",
    dialogTitle: 'Invite a Friend',
  })
}

/**
 * Gives back the outcome itself, so the caller can tell a closed sheet from a failed one.
 */
const shareGameRoom = (game: string, code: string) =>
  offer({
    title: `Join my ${game} room`,
    text: `Join my ${game} game on Lumora — room code ${code}`,
    dialogTitle: 'Share room code',
  })

function shareTrustScore(score: number, tier: string): Promise<boolean> {
  // Only a capital E is looked at: "Established" gets "an", "Trusted" gets "a". A tier with
  // another first vowel would get "a".
  const article = tier.startsWith('E') ? 'an' : 'a'
  return share({
    title: 'My Lumora Trust Score',
    text: `I'm ${article} ${tier} member on Lumora with a trust score of ${score}/100! Verified and trusted by the community.`,
    dialogTitle: 'Share Trust Score',
  })
}

/** Hands things to the phone's share sheet. A page in a browser has none: there nothing happens. */
export const useShare = () => ({
  canShare,
  shareLink,
  shareProfile,
  shareParty,
  shareInvite,
  shareGameRoom,
  shareTrustScore,
})
