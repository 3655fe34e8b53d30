/*
 * Asks the backend for the update manifest, with the shell's four values escaped into the query,
 * and posts the events of an update.
 */
import { LATER } from '#core/page/service.ts'
import type { UpdateEvent, UpdateManifest } from '#core/records/updates.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const fetchManifest = (
  shell: Record<'platform' | 'channel' | 'native_version' | 'current_bundle', string>,
) => api.get<UpdateManifest | null>(`/api/updates/manifest?${new URLSearchParams(shell)}`)
export const sendUpdateEvent = (event: UpdateEvent) => api.post('/api/updates/event', event, LATER)
