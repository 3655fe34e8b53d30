import { useToast } from '#ui/useToast.ts'
import { fetchDates, fetchReceived, fetchSent, fetchToRate } from './api.ts'
import { state } from './state.ts'

/**
 * One of the lists. Without an answer it stands as it was: whoever is on the way to a date still needs its place and
 * the call for help.
 */
async function readList<T>(
  name: string,
  list: keyof typeof state.missing,
  answer: Promise<T[]>,
  keep: (found: T[]) => void,
) {
  const found = await answer.catch(error => {
    console.warn(`[Schedule] ${name}:`, (error as Error)?.message)
  })
  state.missing[list] = found === undefined
  if (found !== undefined) keep(Array.isArray(found) ? found : [])
}

/** Readings may overlap: the last one to end counts. */
export async function loadScheduleData() {
  state.scheduleLoading = true
  state.loadError = false
  try {
    await Promise.all([
      readList('invitations/received', 'received', fetchReceived(), found => {
        state.receivedInvitations = found
      }),
      readList('invitations/sent', 'sent', fetchSent(), found => {
        state.sentInvitations = found
      }),
      readList('scheduled', 'scheduled', fetchDates(), found => {
        state.scheduledDates = found
      }),
    ])
    state.isKnown = true
    await loadFeedbackStatus()
  } catch {
    state.loadError = true
    useToast().show('Failed to load schedule data', 'error')
  } finally {
    state.scheduleLoading = false
  }
}

/** Which completed dates the person has said a word about. */
export async function loadFeedbackStatus() {
  try {
    const waiting = new Set((await fetchToRate()).map(({ scheduled_date_id }) => scheduled_date_id))
    const completed = state.scheduledDates.filter(({ status }) => status === 'Completed')
    state.feedbackSubmitted = Object.fromEntries(
      completed.map(({ scheduled_date_id: id }) => [id, !waiting.has(id)]),
    )
  } catch (error) {
    console.error('Error loading feedback status:', error)
  }
}
