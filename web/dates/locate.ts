import type { Position } from '#core/dates/help.ts'

/** May never answer: the question for the permission has no time limit. */
export const locate = () =>
  new Promise<Position>((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ lat: coords.latitude, lng: coords.longitude }),
      reject,
      { timeout: 5000, maximumAge: 0 },
    )
  })
