import type { Connection } from '#core/globals/realtime.ts'
import { within } from '#core/time/within.ts'

/** Milliseconds that the window's one connection may take to be made. */
const PATIENCE = 3000

/** The window's connection, which may be down; nothing where it isn't made in time. */
export async function sharedConnection(): Promise<Connection | null> {
  const manager = window.GlobalSocketManager
  if (!manager) return null
  return manager.socket ?? (await within(PATIENCE, manager.readyPromise)) ?? null
}
