/*
 * Sends date invitations from the tray and answers those that stand in the thread. Sending takes
 * the draft as it is at the press, waits for the service and then adds the card to the thread, so
 * a refused invitation leaves no card behind. Answers go through `answer`, which holds a key in
 * `answering` while the request runs, and then change the card's status in place. Where the thread
 * may know better than this page, it is read again through `loadMessages`.
 */
import { shallowReactive } from 'vue'
import { acceptInvitation, inviteToDate, rejectInvitation } from '#core/dates/own-dates.ts'
import { failureText, isUnclear, unclearOr } from '#core/errors/unclear.ts'
import type { ApiErrorShape } from '#core/globals/session.ts'
import type { ChatInvitationData, ChatMessage } from '#core/records/chat.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import { changeDraft, draftFor, type Partner } from '../composer/drafts.ts'
import { beginSending, endSending } from '../composer/outgoing.ts'
import { isOpen, state } from '../state.ts'
import { loadMessages } from '../timeline/load.ts'
import { changeMessage } from '../timeline/messages.ts'
import { endTray } from './trays.ts'

const UNDECIDED = 'TBD'

/** Invitations on their way, by whom they are for. */
const inviting = underWay<Partner['other_user_id']>()
export const isInviting = () => inviting.has(state.selectedConversation?.other_user_id)
/** Answers on their way: "7:accept". */
export const answering = shallowReactive(new Set<string>())

/** Asks the person of the open conversation out, with what the tray holds. */
export async function sendScheduleFromTray() {
  const to = state.selectedConversation
  // Without a time there is nothing to propose, so no request is made.
  if (to && draftFor(to).scheduleDateTime) await inviting.run(to.other_user_id, () => invite(to))
}
async function invite(to: Partner) {
  // The comparison after the request relies on `changeDraft` leaving this object as it was.
  const wish = draftFor(to)
  const { scheduleDateTime, scheduleLocationName, scheduleMessage } = wish
  // A place of nothing but blanks counts as none: ' ' is sent as 'TBD', for the name and the
  // address alike.
  const place = scheduleLocationName.trim() || UNDECIDED
  const note = scheduleMessage.trim()
  // The other person reads the time as it stands here, without a zone.
  const proposed_datetimes = [scheduleDateTime]
  const locations = [{ name: place, address: place }]
  try {
    const { invitation_id } = await inviteToDate({
      receiver_profile_secure_id: to.other_profile_secure_id,
      proposed_datetimes,
      locations,
      ...(note && { message: note }),
      from_chat: true,
    })
    // What was typed since then is another wish.
    const now = draftFor(to)
    const names = ['scheduleDateTime', 'scheduleLocationName', 'scheduleMessage'] as const
    // If one of the three fields differs, all of them stay and the tray remains open. Clearing
    // regardless would lose what was typed during the request.
    if (names.every(name => now[name] === wish[name])) {
      changeDraft(to, { scheduleDateTime: '', scheduleLocationName: '', scheduleMessage: '' })
      if (isOpen(to.other_user_id)) endTray('schedule')
    }
    useToast().show('📅 Date invitation sent!', 'success')
    const invitation_data: ChatInvitationData = {
      invitation_id,
      status: 'Pending',
      proposed_datetimes,
      locations,
      message: note || null,
    }
    const content = '📅 Date Invitation'
    const message = beginSending(to, { content, message_type: 'schedule_invitation', invitation_data })
    // The service has accepted the invitation already, so the card is sent as soon as it is there.
    // Its `invitation_id` lets the service's own copy merge with it later.
    endSending(to, message, {})
  } catch (error) {
    const refused = 'Could not send invitation. Please try again.'
    useToast().show(failureText(error, refused), 'error')
  }
}

type Card = Readonly<Pick<ChatMessage, 'id' | 'sender_id' | 'invitation_data'>>

/** Runs one answer to an invitation at a time. */
async function answer({ invitation_data }: Card, kind: 'accept' | 'reject', run: () => Promise<unknown>) {
  const key = `${invitation_data!.invitation_id}:${kind}`
  if (answering.has(key)) return
  answering.add(key)
  // Both callers catch errors inside `run`, so the key is removed after a failed request too. An
  // error that got out would leave it there, and this answer could not be given again.
  await run()
  answering.delete(key)
}

function setStatus(id: Card['id'], invitation: ChatInvitationData, status: ChatInvitationData['status']) {
  // `changeMessage` replaces `invitation_data` as a whole, so the other fields have to be copied
  // along with the new status.
  changeMessage(id, { invitation_data: { ...invitation, status } })
}
/** The thread knows how it was answered elsewhere. */
function tellAnswered({ sender_id }: Card) {
  useToast().show('This invitation was already responded to.', 'info')
  // The sender of an invitation that is answered here is the other person of the conversation. If
  // that one is no longer open, nothing is loaded.
  return loadMessages(sender_id)
}
/** It may have gone through: the thread tells. */
function tellFailed(error: unknown, { sender_id }: Card, failure: string) {
  if (isUnclear(error)) void loadMessages(sender_id)
  useToast().show(unclearOr(error, failure), 'error')
}

export function acceptScheduleInvitation(card: Card) {
  const { id, invitation_data: invitation } = card
  if (!invitation) return
  // Compared with `false` itself: where `FeatureGates` is absent the result is undefined, and
  // accepting goes on.
  if (window.FeatureGates?.canDo('accept_date') === false)
    return window.GateModal?.open({ feature: 'accept_date', resumeAction: 'message' })
  const { proposed_datetimes, locations } = invitation
  return answer(card, 'accept', async () => {
    try {
      // Accepting takes the first proposed time and place. An invitation without any sends an
      // empty time and 'TBD'.
      await acceptInvitation(invitation.invitation_id, {
        selected_datetime: proposed_datetimes?.[0] ?? '',
        selected_location: locations?.[0] ?? { name: UNDECIDED, address: UNDECIDED },
      })
      setStatus(id, invitation, 'Accepted')
      useToast().show('📅 Date confirmed!', 'success')
    } catch (error) {
      const { status, detail } = error as ApiErrorShape
      // A 400 can have other reasons, so the text decides. `String` keeps the check from throwing
      // when `detail` is missing or no string.
      if (status === 400 && String(detail).includes('already processed')) return tellAnswered(card)
      tellFailed(error, card, 'Could not accept invitation. Please try again.')
    }
  })
}

export function rejectScheduleInvitation(card: Card) {
  const { id, invitation_data: invitation } = card
  if (!invitation) return
  return answer(card, 'reject', async () => {
    try {
      await rejectInvitation(invitation.invitation_id)
      setStatus(id, invitation, 'Rejected')
      useToast().show('Invitation declined', 'info')
    } catch (error) {
      // For declining, the status 404 alone is taken as answered elsewhere.
      if ((error as ApiErrorShape).status === 404) return tellAnswered(card)
      tellFailed(error, card, 'Could not decline invitation. Please try again.')
    }
  })
}
