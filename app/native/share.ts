import { hasPlugin, plugin } from './phone.ts'

interface Shared {
  title: string
  text: string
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

/** Opens the phone's share sheet; tells whether something was shared. */
async function share(what: Shared): Promise<boolean> {
  if (!hasPlugin('Share')) return false
  try {
    await sheet().share(what)
    return true
  } catch (error) {
    const { errorMessage, message } = error as { errorMessage?: string; message?: string }
    if ((errorMessage ?? message) !== 'Share canceled') console.error('[Share] error:', error)
    return false
  }
}

async function shareProfile({ nickname, bio }: { nickname?: string | null; bio?: string | null }) {
  const name = nickname || 'this profile'
  await share({
    title: `Check out ${name} on Lumora`,
    text: bio ? `${name}: "${bio}"` : `Meet ${name} on Lumora`,
    dialogTitle: 'Share Profile',
  })
}

async function shareParty(party: { id?: string | number; title?: string; location?: string }) {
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

function shareTrustScore(score: number, tier: string): Promise<boolean> {
  const article = tier.startsWith('E') ? 'an' : 'a'
  return share({
    title: 'My Lumora Trust Score',
    text: `I'm ${article} ${tier} member on Lumora with a trust score of ${score}/100! Verified and trusted by the community.`,
    dialogTitle: 'Share Trust Score',
  })
}

/** Hands things to the phone's share sheet. A page in a browser has none: there nothing happens. */
export const useShare = () => ({ canShare, shareProfile, shareParty, shareInvite, shareTrustScore })
