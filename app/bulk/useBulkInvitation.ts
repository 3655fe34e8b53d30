/*
 * Holds the form for one date invitation to many people and sends it. The times, the note and the
 * sending flag live at module level, so they outlast a single use of the composable, while the
 * list of people, the gifts and the set of pending receivers are made anew by each use. Sending
 * checks the form, takes a copy of what it holds and hands the request to the gift tray, which
 * adds the gifts. Afterwards just what was really sent is cleared, and the pending receivers are
 * read again so that those people drop out of the choice.
 */
import { computed, shallowRef } from 'vue'
import { useRouter } from 'vue-router'
import { fetchPendingReceivers, inviteMany } from '#core/discovery/api.ts'
import { failureText, isUnclear } from '#core/errors/unclear.ts'
import { useIsLeft } from '#ui/useIsLeft.ts'
import { useToast } from '#ui/useToast.ts'
import { useHaptics } from '../native/haptics.ts'
import { toInstant } from '../person/local-time.ts'
import { personal } from '../session/personal.ts'
import { sameSession } from '../session/same-session.ts'
import { useProfile } from '../session/useProfile.ts'
import { stepBack } from '../shell/previous-route.ts'
import { useGiftTray } from './useGiftTray.ts'
import { usePlaceSearch } from './usePlaceSearch.ts'
import { useRecipients } from './useRecipients.ts'

export const MOST_TIMES = 3

// There for the next visit until they have been sent.
/** Local, as date fields have them. */
const times = personal<{ id: number; value: string }[]>(() => [])
const note = personal(() => '')
const isSending = personal(() => false)

/** One date invitation to many people nearby. */
export function useBulkInvitation() {
  const { impact, selection, notification } = useHaptics()
  const toast = useToast()
  const router = useRouter()
  const isLeft = useIsLeft()
  const { profile } = useProfile()
  // A function, so that each search and each invitation reads the profile as it is then. Without a
  // profile it asks for ages 18 to 99 within 500.
  const criteria = () => {
    const { min_age, max_age, max_distance } = profile.value ?? {}
    return { min_age: min_age ?? 18, max_age: max_age ?? 99, max_distance: max_distance ?? 500 }
  }

  // The ref is shallow: put a new set in its place, since adding to the old one would not update
  // the lists that depend on it.
  const pending = shallowRef<ReadonlySet<string>>(new Set())
  async function loadPending() {
    // A failed read gives null and leaves the earlier set standing, so people already known as
    // pending don't become selectable again.
    const ids = await fetchPendingReceivers().catch(() => null)
    if (ids) pending.value = new Set(ids)
  }
  const recipients = useRecipients(criteria, person => pending.value.has(person.profile_secure_id))
  const tray = useGiftTray(() => recipients.chosen.value.length)
  const search = usePlaceSearch()

  // Numbering goes on from the last entry that was kept. Entries are only appended, so the last
  // has the highest id: with 1 and 3 left, the next is 4.
  let lastId = times.value.at(-1)?.id ?? 0

  function addTime() {
    if (times.value.length < MOST_TIMES) times.value.push({ id: ++lastId, value: '' })
  }
  function removeTime(index: number) {
    void impact('light')
    times.value.splice(index, 1)
  }

  // An empty value becomes an empty array, which flatMap drops: two rows of which one is blank
  // give one time.
  const filledTimes = computed(() => times.value.flatMap(({ value }) => value || []))
  const hasPeople = computed(() => recipients.chosen.value.length > 0)
  /** What the form still lacks. */
  const hints = computed(() => [
    ...(hasPeople.value ? [] : ['Select at least one person from the list above']),
    ...(search.place.value ? [] : ['Add a meeting location']),
    ...(filledTimes.value.length ? [] : ['Add a proposed date and time']),
  ])
  function fault(): string | undefined {
    if (!hasPeople.value) return 'Select at least one person to invite'
    if (!filledTimes.value.length) return 'Please propose at least one date and time'
    if (!search.place.value) return 'Please choose a location for the date'
  }

  function complain(line: string) {
    void notification('error')
    toast.show(line, 'error')
  }

  async function submit() {
    void impact('medium')
    if (isSending.value) return
    const gap = fault()
    if (gap) return complain(gap)
    const people = recipients.chosen.value
    // These constants hold the form as it was at the press. It can still be edited during the
    // request, and the comparisons after it need the old values.
    const text = note.value.trim()
    const when = filledTimes.value
    const where = search.place.value!
    const hasGifts = tray.chosen.value.length > 0
    const isSame = sameSession()
    isSending.value = true
    try {
      const reply = await tray.send('date', people, gifts =>
        inviteMany({
          recipient_profile_secure_ids: people,
          schedule_data: {
            proposed_datetimes: when.map(toInstant),
            locations: [where],
          },
          ...(text && { invitation_message: text }),
          search_criteria: criteria(),
          ...gifts,
        }),
      )
      // Once the session has changed, the outcome must not touch the form or show a message.
      if (!isSame()) return
      // Without a reply the number of people asked stands in. It is at least 1 here, so a count of
      // 0 can only come from a reply.
      const count = reply?.recipients_count ?? people.length
      if (!count) {
        toast.show('No new recipients (all already invited)', 'info')
        return void loadPending()
      }
      void notification('success')
      // The wallet may tell that they went out, but not to how many.
      const line = reply
        ? `Date invitations sent to ${count} recipients!`
        : 'Your invitations and gifts were sent'
      toast.show(line, 'success')
      recipients.clear()
      // What was changed since isn't sent yet.
      if (filledTimes.value === when) times.value = []
      if (note.value.trim() === text) note.value = ''
      if (search.place.value === where) search.reset()
      tray.clear()
      if (hasGifts) void tray.reloadBalance()
      if (!isLeft()) await loadPending()
    } catch (error) {
      if (!isSame()) return
      // Object() lets status be read even if null or undefined was thrown.
      if (Object(error).status === 403) return leave()
      complain(failureText(error, 'Failed to send invitations'))
      // Whoever got one is no longer chosen then.
      if (isUnclear(error)) await loadPending()
      if (hasGifts) void tray.reloadBalance()
    } finally {
      if (isSame()) isSending.value = false
    }
  }

  function leave() {
    void notification('error')
    toast.show('Complete verification steps to unlock bulk scheduling.', 'warning')
    // The warning shows in any case, but somebody who has already gone elsewhere isn't moved.
    if (isLeft()) return
    stepBack(router, '/explorer')
  }

  return {
    recipients,
    tray,
    search,
    times,
    note,
    hints,
    isSending,
    loadPending,
    addTime: () => {
      void selection()
      addTime()
    },
    // Adds a row only to an empty list, so kept times stay as they are, and without the haptic
    // tick of a press.
    addFirstTime: () => times.value.length || addTime(),
    removeTime,
    submit,
  }
}
