/*
 * Completes a photo's address with the configured backend's, read at every call.
 */
import { photoAddress as photoAt } from '#core/person/photo-address.ts'

export const photoAddress = (photo: unknown): string | undefined =>
  photoAt(photo, window.AppConfig?.API_BASE_URL ?? '') ?? undefined
