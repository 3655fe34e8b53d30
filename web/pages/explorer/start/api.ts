import type { Coordinates } from '#core/discovery/filters.ts'
import { LATER, service } from '#core/page/service.ts'

/** Whether it is kept is the backend's to decide: it knows the person's settings. */
export const sendLocation = (position: Coordinates) => service.put('/api/profile/location', position, LATER)
