/*
 * Shares the person's position as a message whose content is JSON. Opening the dialog fixes the
 * recipient and a fresh `client_id`, `getCurrentLocation` fills in the coordinates, and
 * `sendLocationMessage` sends them. Position and reply may both come late, so each compares the
 * `client_id` it started with to that of the dialog before touching it.
 */
import { shallowReactive } from 'vue'
import { sendMessage } from '#core/chat/api.ts'
import { newClientId } from '#core/text/client-id.ts'
import { underWay } from '#ui/under-way.ts'
import { useToast } from '#ui/useToast.ts'
import type { Partner } from '../composer/drafts.ts'
import { endSending, failureLine } from '../composer/outgoing.ts'
import { isStillHere } from '../start/current-user.ts'
import { isOpen, state } from '../state.ts'
import { hasCome } from '../timeline/messages.ts'
import { scrollToBottom } from '../timeline/scroll.ts'

/** The dialog in which a place is shared. It keeps its person, whichever conversation is open meanwhile. */
export const locationModal = shallowReactive({
  to: null as Partner | null,
  /** Names the message: pressed again after a lost answer, it is the same one. */
  client_id: '',
  lat: null as number | null,
  lng: null as number | null,
  label: '',
  isLocating: false,
})
/** By `client_id`: a late answer holds up no other place. */
export const sendingPlaces = underWay<string>()

export const openLocationModal = () =>
  Object.assign(locationModal, {
    to: state.selectedConversation,
    client_id: newClientId(),
    lat: null,
    lng: null,
    label: 'My location',
    isLocating: false,
  })
/**
 * Emptying `client_id` is what makes a position that is still awaited count as late.
 */
export const closeLocationModal = () =>
  Object.assign(locationModal, { to: null, client_id: '', lat: null, lng: null, label: '' })

export function getCurrentLocation() {
  const toast = useToast()
  if (!navigator.geolocation) return toast.show('Location sharing is not available on this device.', 'error')
  const { client_id } = locationModal
  /** Otherwise the dialog was closed, or is another one. */
  const isSame = () => locationModal.client_id === client_id
  locationModal.isLocating = true
  // `maximumAge: 0` asks for a new position, not a cached one.
  navigator.geolocation.getCurrentPosition(
    ({ coords }) => {
      if (!isSame()) return
      locationModal.isLocating = false
      const { latitude: lat, longitude: lng } = coords
      // A label typed while waiting is kept.
      Object.assign(locationModal, { lat, lng, label: locationModal.label || 'My location' })
      toast.show('Location found', 'success')
    },
    () => {
      if (!isSame()) return
      locationModal.isLocating = false
      toast.show('Could not get location. Check permissions.', 'error')
    },
    { enableHighAccuracy: true, maximumAge: 0 },
  )
}

/**
 * The key is taken at the press, so the run belongs to the message named then.
 */
export const sendLocationMessage = () => sendingPlaces.run(locationModal.client_id, sendNow)
async function sendNow() {
  // Copied before the first wait: what changes in the dialog afterwards doesn't reach this
  // message.
  const { to, client_id, lat, lng, label } = locationModal
  const toast = useToast()
  if (!to) return
  // Compared with null, because 0 is a real latitude and longitude.
  if (lat === null || lng === null) return toast.show('Get your location first', 'info')
  const message = {
    recipient_id: to.other_user_id,
    content: JSON.stringify({ lat, lng, label: label || 'Shared location' }),
    message_type: 'location' as const,
    client_id,
  }
  try {
    // Thrown before the request, so nothing goes out under another account.
    if (!isStillHere()) throw new Error('Somebody else is here')
    const reply = await sendMessage(message)
    const created_at = new Date().toISOString()
    const sender_id = Number(state.currentUser.id)
    endSending(to, { id: '', ...message, sender_id, created_at }, reply)
    // Another place may have been started during the request; its dialog stays open.
    if (locationModal.client_id === client_id) closeLocationModal()
    if (isOpen(to.other_user_id)) scrollToBottom()
    toast.show('Location shared', 'success')
  } catch (error) {
    // Only the answer got lost.
    if (hasCome(client_id)) return locationModal.client_id === client_id && closeLocationModal()
    console.error('Send location error:', error)
    toast.show(failureLine(error, 'Failed to send location'), 'error')
  }
}
