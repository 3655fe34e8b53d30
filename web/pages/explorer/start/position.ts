import { state } from '../state.ts'
import { sendLocation } from './api.ts'

/** Asks the browser once where it is. Whoever refuses searches without it. */
export const requestGeolocation = () =>
  navigator.geolocation?.getCurrentPosition(
    ({ coords: { latitude, longitude } }) => {
      state.position = { latitude, longitude }
      sendLocation({ latitude, longitude }).catch(() => {})
    },
    () => {},
  )
