import type { Coordinates } from '#core/discovery/filters.ts'

/** Whether it is kept is the backend's to decide: it knows the person's settings. */
export const sendLocation = (position: Coordinates) => window.ApiUtils!.put('/api/profile/location', position)
