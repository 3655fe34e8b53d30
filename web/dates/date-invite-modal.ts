/*
 * Puts the form for inviting somebody to a date on `window.DateInviteModal`. `open` builds the
 * fields afresh each time, shows them in a card and leaves the sending to `sendForm`. That returns
 * `update`, which has to run whenever the time or the place changes, so that the button follows
 * `ready`. With an invitation pending, the same form appears with a notice and its fields
 * disabled.
 */
import { inviteToDate } from '#core/dates/own-dates.ts'
import type { DateInviteOptions } from '#core/globals/modals.ts'
import { fieldTime } from '#core/time/field-time.ts'
import { element, icon } from '../frame/dom.ts'
import { modalKind } from '../modal/kind.ts'
import { button, card, field, heading, textArea, textField } from '../modal/parts.ts'
import { sendForm } from '../modal/send.ts'
import { nextQuarter } from './local-time.ts'
import { mutualTimes } from './mutual-times.ts'

const PENDING =
  'You already have a pending invitation to this person. Wait for their response before sending another.'

function whenField() {
  const when = element('input', 'field')
  when.type = 'datetime-local'
  when.id = 'date-invite-when'
  // At 10:14 the earliest choice is 10:15, at 10:15 it is 10:30.
  when.min = fieldTime(nextQuarter(new Date()))
  // Otherwise the field takes years of six digits, which can't be sent.
  when.max = '9999-12-31T23:59'
  return when
}

const kind = Object.assign(modalKind('date-invite-modal', { id: 'date-invite-modal-overlay' }), {
  open({ userId, profileSecureId, userNickname, hasPendingInvite, onSubmitted }: DateInviteOptions) {
    // A form that is still open goes first, as the id of the time field may exist only once in the
    // page.
    kind.close()
    const when = whenField()
    const place = textField('For example: Central Park Cafe', 200)
    const address = textField('Address (optional)', 300)
    address.ariaLabel = 'Address'
    const message = textArea(2, 500, 'Hey, want to grab coffee?')
    const submit = button('Send Invitation', 'primary')

    const whenLabel = element('label', 'label', 'When')
    whenLabel.htmlFor = when.id
    const whenHead = element('div', 'group-head', whenLabel)
    const whenGroup = element('div', 'group', whenHead, when)
    if (profileSecureId && !hasPendingInvite) {
      // `update` is declared further down, which works because this runs only on a press, after
      // `open` has finished. It must be called by hand, since setting a value from code fires no
      // `input` event.
      const { find, row } = mutualTimes(profileSecureId, time => {
        when.value = fieldTime(time)
        update()
      })
      whenHead.append(find)
      whenGroup.append(row)
    }
    const notice = element('p', 'notice', icon('info', 'filled'), PENDING)
    for (const control of [when, place, address, message]) control.disabled = !!hasPendingInvite

    kind._show(
      card(
        [
          heading('calendar_month', `Ask ${userNickname ?? ''} on a Date`, ['Pick a time and place']),
          ...(hasPendingInvite ? [notice] : []),
          whenGroup,
          element('div', 'group', field('Where', place), address),
          field('Message (optional)', message),
        ],
        [button('Cancel', 'quiet', kind.close), submit],
      ),
    )
    const update = sendForm({
      modal: kind,
      button: submit,
      busy: 'Sending...',
      // Address and message may stay empty. A pending invitation keeps this false whatever the
      // fields hold.
      ready: () => !hasPendingInvite && !!when.value && !!place.value.trim(),
      send() {
        const name = place.value.trim()
        // The field's value has no time zone, so `Date` reads it as local time and it is sent as
        // UTC: 10:15 at two hours ahead of UTC becomes 08:15Z. Ids that are missing or 0 are left
        // out, an empty address repeats the name of the place, and an empty message becomes null.
        const wish = {
          ...(userId && { receiver_id: userId }),
          ...(profileSecureId && { receiver_profile_secure_id: profileSecureId }),
          proposed_datetimes: [new Date(when.value).toISOString()],
          locations: [{ name, address: address.value.trim() || name }],
          message: message.value.trim() || null,
        }
        return inviteToDate(wish)
      },
      done: () => 'Date invitation sent!',
      after: () => onSubmitted?.(),
      refused: 'Failed to send invitation',
      unreachable: 'Network error. Please try again.',
    })
    // Only time and place have a say in `ready`, so the other fields need no listener.
    when.addEventListener('input', update)
    place.addEventListener('input', update)
  },
})

window.DateInviteModal = kind
