/*
 * Decides before a call whether it may be placed, and runs the gate that opens where a match is
 * needed first. The service's answer is kept for the open conversation only, while the gate holds
 * its own person and may outlast a change of conversation. That is why each function takes its
 * person before it waits and checks afterwards who is open or in the gate.
 */
import { computed, shallowReactive } from 'vue'
import { readPreflight } from '#core/calls/api.ts'
import { callLine } from '#core/chat/call-line.ts'
import type { CallPreflight } from '#core/records/calls.ts'
import type { ConversationSummary } from '#core/records/chat.ts'
import { direct } from '#web/http/direct.ts'
import { ofConversation } from '../of-conversation.ts'
import { isOpen, state } from '../state.ts'
import { say } from './say.ts'

type Person = Readonly<ConversationSummary>

/** What the service last said of calls with the open person. */
export const known = ofConversation(() => ({ callPreflight: null as CallPreflight | null }))

/** Somebody takes calls from matches only. */
export const matchGate = shallowReactive({
  person: null as Person | null,
  hasLiked: false,
  liking: false,
})
/**
 * Sets all three fields, so nothing of an earlier person's like carries over.
 */
const openMatchGate = (person: Person, answer: CallPreflight | null) =>
  Object.assign(matchGate, { person, hasLiked: answer?.has_liked === true, liking: false })
export const closeMatchGate = () => Object.assign(matchGate, { person: null, liking: false })

/** Whether the open thread tells of a call that needs a match first. */
export const hasMatchRequest = computed(() =>
  state.currentMessages.some(message => message.message_type === 'call_log' && callLine(message).needsMatch),
)
export const matchGateHint = computed(() => {
  if (known.callPreflight?.is_match) return 'You matched 🎉'
  return known.callPreflight?.has_liked ? 'Liked — waiting for them 💕' : 'Tap to match 💕'
})

/** Nothing when there is no answer. */
export async function fetchCallPreflight(person: Person): Promise<CallPreflight | null> {
  // No answer counts as leave to call in guardCallGate.
  if (!person.other_profile_secure_id) return null
  try {
    const answer = await readPreflight(person.other_profile_secure_id, direct)
    // The person may have changed during the request; the caller still gets the answer, as it
    // asked about this one.
    if (isOpen(person.other_user_id)) known.callPreflight = answer
    return answer
  } catch {
    return null
  }
}

/** Whether a call may be placed. Where nobody knows, the call itself will tell. */
export async function guardCallGate(person: Person): Promise<boolean> {
  // Other refusals pass too: with can_call false and reason 'gift_required' this returns true, and
  // the refusal of the call itself then offers the gift.
  const answer = await fetchCallPreflight(person)
  if (!answer || answer.can_call) return true
  if (answer.reason === 'match_required') openMatchGate(person, answer)
  else if (answer.reason === 'not_accepting')
    say(`${person.other_user_name || 'This user'} isn't accepting calls right now.`, 'info')
  else return true
  return false
}

export async function likeFromMatchGate() {
  const { person, liking } = matchGate
  // liking doubles as a lock, set before the first wait, so a double press sends one like.
  if (!person?.other_profile_secure_id || liking) return
  const name = person.other_user_name || 'them'
  matchGate.liking = true
  try {
    // Without a network it waits, and the button with it.
    const reply = await window.Outbox!.decide({
      target_profile_secure_id: person.other_profile_secure_id,
      interaction_type: 'like',
    })
    const isMatch = reply?.status === 'match'
    if (isMatch) say(`It's a match! You can call ${name} now 🎉`, 'success')
    else say(`Liked! Calls unlock when ${name} likes you back.`, 'info')
    if (isOpen(person.other_user_id)) noteLike(isMatch)
    // Compared by identity: if the gate was closed or opened anew meanwhile, its state belongs to
    // somebody else's press.
    if (matchGate.person !== person) return
    if (isMatch) closeMatchGate()
    else Object.assign(matchGate, { hasLiked: true, liking: false })
  } catch (error) {
    console.warn('[messages] The like cannot be sent:', error)
    say('Could not send the like. Please try again.', 'error')
    if (matchGate.person === person) matchGate.liking = false
  }
}

function noteLike(is_match: boolean) {
  // With no earlier answer, a plain like yields can_call false and reason 'match_required'. An
  // earlier reason such as 'not_accepting' stays until there is a match, which clears it and
  // allows calls.
  const { can_call = false, reason = null } = known.callPreflight ?? {}
  known.callPreflight = {
    has_liked: true,
    is_match,
    can_call: is_match || can_call,
    reason: is_match ? null : (reason ?? 'match_required'),
  }
}

export async function onMatchGateBubbleTap() {
  const person = state.selectedConversation
  if (!person) return
  // Asks afresh, since a match may have come about since the last answer. Without an answer the
  // gate opens as if nobody had liked yet.
  const answer = await fetchCallPreflight(person)
  if (!isOpen(person.other_user_id)) return
  if (answer?.is_match) say("You've matched — calls are unlocked 🎉", 'success')
  else openMatchGate(person, answer)
}
