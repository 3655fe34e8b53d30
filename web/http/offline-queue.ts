import type { QueuedRequest, RequestOptions } from '#core/globals/session.ts'
import { userIdOf } from '#core/session/claims.ts'
import { signInNeeded } from './api-error.ts'

/** Writes made without network, sent in their order once it is back, and only for the person who made them. */
export class OfflineQueue {
  readonly waiting: QueuedRequest[] = []
  /** Taken out by a replay, their turn still to come. */
  private readonly taken = new Set<QueuedRequest>()

  add(endpoint: string, options: RequestOptions, token: string | null): Promise<Response> {
    return new Promise((resolve, reject) => {
      this.waiting.push({ endpoint, options, owner: userIdOf(token), resolve, reject })
    })
  }

  async replay(prepare: () => Promise<unknown>, send: (entry: QueuedRequest) => Promise<Response>) {
    const entries = this.waiting.splice(0)
    for (const entry of entries) this.taken.add(entry)
    await prepare()
    for (const entry of entries) {
      if (!this.taken.delete(entry)) continue
      const reply = send(entry)
      entry.resolve(reply)
      await reply.catch(() => {})
    }
  }

  /** The session has ended: nobody may send what it left. */
  drop() {
    for (const entry of [...this.taken, ...this.waiting]) entry.reject(signInNeeded())
    this.taken.clear()
    this.waiting.length = 0
  }
}
