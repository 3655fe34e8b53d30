import { Backend } from './server.ts'
import { World } from './world.ts'

/** A world without connections; what it sends is kept in `sent`, with the person's number or the connection's name. */
export function newWorld() {
  const sent: { to: number | string | null; event: string; payload: unknown }[] = []
  const world = new World({
    emit: (to, event, payload) => void sent.push({ to, event, payload }),
    emitTo: (to, event, payload) => void sent.push({ to, event, payload }),
    online: () => false,
    disconnect() {},
    endSession() {},
    startAnew() {},
  })
  return Object.assign(world, { sent })
}

interface Options {
  as?: string
  headers?: Record<string, string>
}

/** A whole backend without a port: `ask('GET', '/api/…', undefined, { as: token })`. */
export async function newBackend(origin = 'http://site.localhost') {
  const backend = await Backend.start()
  const ask = async (method: string, path: string, body?: unknown, { as, headers }: Options = {}) => {
    const reply = await backend.fetch(
      new Request(origin + path, {
        method,
        body: body === undefined ? undefined : JSON.stringify(body),
        headers: {
          'content-type': 'application/json',
          ...(as && { authorization: `Bearer ${as}` }),
          ...headers,
        },
      }),
    )
    const text = await reply.text()
    const json = reply.headers.get('content-type')?.includes('json')
    // biome-ignore lint/suspicious/noExplicitAny: tests look into replies of every shape
    return { status: reply.status, headers: reply.headers, body: (json ? JSON.parse(text) : text) as any }
  }
  const tokenOf = async (nickname: string): Promise<string> =>
    (await ask('POST', '/local/session', { of: nickname })).body.access_token
  return { backend, ask, tokenOf }
}
