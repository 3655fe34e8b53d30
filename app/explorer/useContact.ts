import { nextTick } from 'vue'
import type { CallType } from '#core/records/calls.ts'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import { useToast } from '#ui/useToast.ts'
import { router } from '../boot/router.ts'
import { hasOngoingCall } from '../calls/state.ts'
import { useCallIntent } from '../calls/useCallIntent.ts'
import { missingForCall } from '../gifts/call-gift.ts'
import { useHaptics } from '../native/haptics.ts'
import { shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { useDeckGifts } from './useDeckGifts.ts'
import { useExplorerDeck } from './useExplorerDeck.ts'

const { currentUser, profileSheetUser, dateSheetUser, gateCheck, likeFromSheet } = useExplorerDeck()
const { openGiftSheet } = useDeckGifts()
const { tap } = useHaptics()

/** Who takes messages and calls from matches only, while the sheet says so. */
const matchFirstUser = shallowPersonal<DiscoveryUserCard | null>(() => null)
/** Who wants a gift before a call. */
const callGiftCallee = shallowPersonal<DiscoveryUserCard | null>(() => null)

const closeProfile = () => {
  profileSheetUser.value = null
}
function openChat({ profile_secure_id: start }: DiscoveryUserCard) {
  closeProfile()
  void router.push({ path: '/messages', query: { start } })
}
/** The chat takes the call up as soon as it stands. */
function callInChat(user: DiscoveryUserCard, type: CallType) {
  useCallIntent().setCallIntent(user.profile_secure_id ?? '', type)
  openChat(user)
}

function openMatchFirst(user: DiscoveryUserCard) {
  void tap()
  matchFirstUser.value = user
}
function openMessage(user: DiscoveryUserCard) {
  if (user.allow_direct_message === false) openMatchFirst(user)
  else gateCheck('message', () => openChat(user))
}
/** Whoever has gone on to somebody else wants no call any more. */
const isShown = ({ profile_secure_id: id }: DiscoveryUserCard) =>
  (profileSheetUser.value ?? currentUser.value)?.profile_secure_id === id
/** Counts the calls that somebody asked for: only the last one counts. */
let calls = 0
async function askForGift(user: DiscoveryUserCard) {
  // A gift buys no call while another one goes on.
  if (hasOngoingCall()) return useToast().show('You are already in a call', 'info')
  const call = ++calls
  const isSame = sameSession()
  const missing = await missingForCall(user.profile_secure_id ?? '')
  if (call !== calls || !isSame() || !isShown(user) || router.currentRoute.value.name !== 'explorer') return
  if (missing === 'match') return openMatchFirst(user)
  if (missing) closeProfile()
  if (missing === 'gift') callGiftCallee.value = user
  else if (missing) callInChat(user, 'video')
}
function startCall(user: DiscoveryUserCard) {
  if ((user.call_gift_min_cents ?? 0) > 0) gateCheck('message', () => void askForGift(user))
  else if (user.allow_direct_call === false) openMatchFirst(user)
  else gateCheck('message', () => callInChat(user, 'video'))
}
function callAfterGift(type: CallType) {
  const callee = callGiftCallee.value
  callGiftCallee.value = null
  if (callee) callInChat(callee, type)
}

function likeInstead() {
  const user = matchFirstUser.value
  matchFirstUser.value = null
  closeProfile()
  if (user) like(user)
}
function like(user: DiscoveryUserCard) {
  gateCheck('like', () => {
    closeProfile()
    likeFromSheet(user)
  })
}
function scheduleDate(user: DiscoveryUserCard) {
  gateCheck('schedule_date', () => {
    void tap()
    closeProfile()
    dateSheetUser.value = user
  })
}
function viewFull({ profile_secure_id }: DiscoveryUserCard) {
  closeProfile()
  if (profile_secure_id)
    void router.push({ name: 'profile-detail', params: { profileSecureId: profile_secure_id } })
}
async function report(user: DiscoveryUserCard) {
  closeProfile()
  // The sheet gives the focus back first: the form will do so, too.
  await nextTick()
  window.ReportModal?.open({
    profileSecureId: user.profile_secure_id,
    userNickname: user.nickname || user.nick_name,
  })
}

/** Everything that somebody can do about a person whom the deck shows. */
export const useContact = () => ({
  matchFirstUser,
  callGiftCallee,
  openMessage,
  startCall,
  callAfterGift,
  openMatchFirst,
  openGiftSheet,
  like,
  likeInstead,
  scheduleDate,
  viewFull,
  report,
})
