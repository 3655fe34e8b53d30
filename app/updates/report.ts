import type { UpdateEvent } from '#core/records/updates.ts'
import { nativeVersion } from '../native/version.ts'
import { sendUpdateEvent } from './api.ts'

type EventType = UpdateEvent['event_type']

/** Ends a check for an update; the backend is told why. */
export class UpdateFailure extends Error {
  constructor(
    readonly type: EventType,
    readonly bundle: string,
    cause: unknown,
  ) {
    super(textOf(cause))
  }
}

export const textOf = (error: unknown, longest = 200): string =>
  String(Object(error).message || error).slice(0, longest)

/** For `catch`: names what was being done with which bundle. */
export const failAs =
  (type: EventType, bundle: string) =>
  (cause: unknown): never => {
    throw new UpdateFailure(type, bundle, cause)
  }

/** Tells the backend how an update goes. Nobody waits for it. */
export async function report(type: EventType, bundle: string, reason: string | null = null): Promise<void> {
  // It would wait for the network, to tell then that there was none.
  if (window.ApiUtils?._isOffline) return
  const event: UpdateEvent = {
    bundle_sha: bundle,
    event_type: type,
    client_native_version: await nativeVersion(),
    error_message: reason,
  }
  await sendUpdateEvent(event).catch(() => {})
}
