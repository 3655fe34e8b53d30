import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { searchPeople } from '#core/discovery/api.ts'
import * as rules from '#core/discovery/deck.ts'
import { type Coordinates, searchRequest } from '#core/discovery/filters.ts'
import { atSessionEnd } from '#core/page/session-end.ts'
import type { HeldDecision } from '#core/person/own-decisions.ts'
import type { DiscoveryUserCard } from '#core/records/discovery.ts'
import type { GatedFeature } from '#core/records/gates.ts'
import { useToast } from '#ui/useToast.ts'
import { celebrateOwnLike } from '../matches/celebration/celebrate.ts'
import { useHaptics } from '../native/haptics.ts'
import { blocked, isBlocked } from '../person/blocks.ts'
import { decide, hold, isNews } from '../person/decisions.ts'
import { personal, shallowPersonal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { refusedGate, useFeatureGates } from '../trust/useFeatureGates.ts'
import { useExplorerFilters } from './useExplorerFilters.ts'

const deck = reactive(rules.newDeck())
/** Where the search starts from; without it, the backend takes the profile's place. */
const coordinates = shallowPersonal<Coordinates | null>(() => null)
/** True once the first page of the app run is in and the slower things may follow. */
const started = personal(() => false)

const currentUser = computed(() => rules.currentCard(deck))
const view = computed(() => rules.deckView(deck))
/** Raised when cards that were swiped already come back: they are drawn anew, at rest. */
const round = ref(0)

/** Whose profile sheet and whose date sheet is open. */
const profileSheetUser = personal<DiscoveryUserCard | null>(() => null)
const dateSheetUser = personal<DiscoveryUserCard | null>(() => null)
interface ClosedGate {
  feature: GatedFeature
  resumeAction: string
  /** Whom the person wanted to like. */
  liked?: DiscoveryUserCard
}
const gateSheet = shallowPersonal<ClosedGate | null>(() => null)

/** The card on top, for whoever throws it by other means than the finger. */
export interface ThrowableCard {
  name: string
  throwCard: (direction: number) => void
  focus: () => void
}
const topCard = shallowRef<ThrowableCard | null>(null)
/** Whose card is thrown for a like that was sent already. */
let alreadyLiked: string | undefined

const { impact, notification, tap } = useHaptics()
const gates = useFeatureGates()
const { show } = useToast()
const { filters } = useExplorerFilters()

let undoTimer: ReturnType<typeof setTimeout> | undefined
/** The pass that can still be undone. The service hears of it afterwards: it shows nobody again who was passed on. */
let lastPass: HeldDecision | undefined

atSessionEnd(() => {
  clearTimeout(undoTimer)
  Object.assign(deck, rules.newDeck(), { generation: deck.generation + 1 })
  alreadyLiked = lastPass = undefined
})

/** What the last page was asked for by. */
let searched = ''

async function load(asked: rules.PageRequest) {
  const since = Date.now()
  const request = searchRequest(filters.value, coordinates.value)
  const wanted = JSON.stringify(request)
  // The filters may have changed without a new search: whoever fits them is found from the beginning.
  if (wanted !== searched) deck.offset = asked.query.offset = 0
  searched = wanted
  const isDecided = ({ profile_secure_id: id }: DiscoveryUserCard) => isBlocked(id) || isNews(id, since)
  try {
    const result = await searchPeople(request, asked.query)
    const before = deck.offset
    if (!rules.takePage(deck, asked, result ?? {}, Date.now(), isDecided)) return
    // The whole page was decided about already.
    if (deck.offset > before && deck.hasMore && !currentUser.value) await fetchProfiles()
  } catch (error) {
    console.error('[Explorer] fetchProfiles failed:', error)
    const told = rules.failPage(deck, asked, (error as { status?: number } | null)?.status)
    if (told) show(told, 'error')
  }
}

/** Asks for the next page, or with `reset` for a new search. Resolves when it is answered; never rejects. */
async function fetchProfiles(reset = false): Promise<void> {
  const asked = reset ? rules.startSearch(deck) : rules.startNextPage(deck)
  if (asked) await load(asked)
}

// Blocked elsewhere, they leave the deck and its sheets at once.
watch(blocked, () => {
  const isOut = (user: DiscoveryUserCard | null) => isBlocked(user?.profile_secure_id)
  // The deck may have started over since they opened.
  for (const opened of [profileSheetUser, dateSheetUser]) if (isOut(opened.value)) opened.value = null
  changeDeck(() => rules.leaveOut(deck, isOut))
})

/** Whoever was decided about on other screens since then has had their turn. */
const leaveDecided = (since: number) =>
  changeDeck(() => rules.leaveOutNext(deck, ({ profile_secure_id: id }) => isNews(id, since)))

function changeDeck(change: () => void) {
  const before = currentUser.value
  change()
  if (before && !currentUser.value && deck.hasMore) void fetchProfiles()
}

/** Moves on from a card that has flown off, unless a new search has replaced it meanwhile. */
function advanceDeck(thrown: rules.PassedCard) {
  const next = rules.advance(deck, thrown)
  if (next) void load(next)
}

const about = (user: DiscoveryUserCard, interaction_type: 'like' | 'dislike') => ({
  target_profile_secure_id: user.profile_secure_id ?? '',
  interaction_type,
})

async function likeUser(user: DiscoveryUserCard): Promise<void> {
  const isSame = sameSession()
  try {
    const reply = await decide(about(user, 'like'))
    if (isSame() && reply?.status === 'match') await celebrateOwnLike(user)
  } catch (error) {
    const gate = isSame() && refusedGate(error, 'like')
    // The sheet itself asks how the gates stand now.
    if (gate) gateSheet.value = { feature: gate, resumeAction: gate, liked: user }
  }
}

/** Before the first answer nobody knows the gates: then the backend decides. */
const isAllowed = (feature: GatedFeature) => !gates.loaded.value || gates.isOpen(feature)

function gateCheck(feature: GatedFeature, action: () => unknown, resumeAction: string = feature) {
  if (isAllowed(feature)) action()
  else gateSheet.value = { feature, resumeAction }
}

/** The card flies off to the right. */
function swipeLike(user: DiscoveryUserCard) {
  leavePassed()
  const isSent = alreadyLiked !== undefined && alreadyLiked === user.profile_secure_id
  alreadyLiked = undefined
  if (isSent) return
  if (!isAllowed('like')) {
    gateSheet.value = { feature: 'like', resumeAction: 'like', liked: user }
    return
  }
  void notification('success')
  void likeUser(user)
}

/** Whoever couldn't be liked yet is on top again, and still there when the gate has opened. */
function closeGateSheet() {
  const liked = gateSheet.value?.liked
  gateSheet.value = null
  if (!liked || !deck.queue.includes(liked)) return
  rules.bringBack(deck, liked)
  round.value++
}

/**
 * A like from a sheet, after `gateCheck`. The person's card flies off with it, if it is still on top: the deck may
 * have started over beneath the sheet.
 */
function likeFromSheet(user: DiscoveryUserCard) {
  void notification('success')
  void likeUser(user)
  if (!topCard.value || currentUser.value?.profile_secure_id !== user.profile_secure_id) return
  alreadyLiked = user.profile_secure_id
  topCard.value.throwCard(1)
}

/** The card flies off to the left. For some seconds, or until the next pass, that can be undone. */
function passUser(passed: rules.PassedCard, untilNext = false) {
  void impact('medium')
  settlePass()
  lastPass = hold(about(passed.user, 'dislike'))
  deck.pendingUndo = passed
  if (!untilNext) undoTimer = setTimeout(settlePass, rules.UNDO_MS)
}

function settlePass() {
  clearTimeout(undoTimer)
  lastPass?.send()
  undoTimer = lastPass = undefined
  deck.pendingUndo = null
}

/** What can be undone without a limit of time must not lead back over people who came later. */
function leavePassed() {
  if (!undoTimer) settlePass()
}

function undoPass() {
  if (!deck.pendingUndo) return
  void tap()
  const { user } = deck.pendingUndo
  lastPass?.takeBack()
  lastPass = undefined
  // Whoever's card still flies has had their turn.
  leaveDecided(Date.now() - rules.UNDO_MS)
  rules.bringBack(deck, user)
  settlePass()
  round.value++
}

/** Shows the running search from its first card again. */
function rewind() {
  if (!deck.queue.length) return
  leavePassed()
  deck.position = 0
  round.value++
}

/** The explorer's deck: one for the whole app run, emptied by a sign-out. */
export const useExplorerDeck = () => ({
  deck,
  view,
  currentUser,
  round,
  coordinates,
  started,
  profileSheetUser,
  dateSheetUser,
  gateSheet,
  topCard,
  fetchProfiles,
  leaveDecided,
  advanceDeck,
  gateCheck,
  likeUser,
  likeFromSheet,
  swipeLike,
  closeGateSheet,
  passUser,
  undoPass,
  rewind,
})
