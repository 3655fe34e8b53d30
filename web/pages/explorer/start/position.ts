import { saveLocation } from '#core/profile/api.ts'
import { state } from '../state.ts'

/** Asks the browser once where it is. Whoever refuses searches without it. */
export const requestGeolocation = () =>
  navigator.geolocation?.getCurrentPosition(
    ({ coords: { latitude, longitude } }) => {
      state.position = { latitude, longitude }
      saveLocation(latitude, longitude).catch(() => {})
    },
    () => {},
  )
