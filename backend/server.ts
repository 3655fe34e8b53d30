import { createServer, type Server as HttpServer } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { type Context, Hono } from 'hono'
import { cors } from 'hono/cors'
import { Server as Realtime } from 'socket.io'
import { join } from './files.ts'
import { type Ask, type Listener, Refusal, type Route, refuse, wrongFields } from './kit.ts'
import { readToken } from './sessions.ts'
import { World } from './world.ts'

const OUT = process.env.OUT ?? 'dist'

export type Tree = 'app' | 'site' | 'none'

/** One backend: its state, its REST addresses and its realtime channel, on any number of ports. */
export class Backend {
  world: World
  private readonly realtime = new Realtime({ cors: { origin: true, credentials: true }, serveClient: false })
  private readonly servers: HttpServer[] = []

  private constructor(
    private readonly routes: Route[],
    private readonly listeners: Listener[],
  ) {
    this.world = this.newWorld()
    this.connectRealtime()
  }

  static async start(): Promise<Backend> {
    return new Backend(await join<Route>('routes'), await join<Listener>('realtime'))
  }

  /** A reset ends all connections, since their people are new ones afterwards. */
  private newWorld(): World {
    return new World({
      emit: (userId, event, payload) => void this.realtime.to(`user ${userId}`).emit(event, payload),
      online: userId => !!this.realtime.sockets.adapter.rooms.get(`user ${userId}`)?.size,
      disconnect: userId => this.realtime.in(`user ${userId}`).disconnectSockets(true),
      startAnew: () => {
        this.realtime.disconnectSockets(true)
        this.world = this.newWorld()
      },
    })
  }

  /** Serves one of the built trees with the API beside it; port 0 takes any free one. */
  async listen(port: number, tree?: Tree): Promise<number> {
    const server = createServer(getRequestListener(this.http(tree).fetch))
    this.realtime.attach(server)
    this.servers.push(server)
    await new Promise<void>((resolve, reject) => {
      server.once('error', reject).listen(port, '127.0.0.1', resolve)
    })
    return (server.address() as { port: number }).port
  }

  async stop() {
    this.realtime.disconnectSockets(true)
    for (const server of this.servers) {
      server.closeAllConnections()
      server.close()
    }
  }

  private http(tree?: Tree) {
    const app = new Hono()
    const sameMachine = (origin: string) =>
      /^https?:\/\/([a-z0-9-]+\.)?(localhost|127\.0\.0\.1)(:\d+)?$/.test(origin) ? origin : null
    app.use('/api/*', cors({ origin: sameMachine, credentials: true }))
    for (const route of this.routes) app.on(route.method, route.path, http => this.answer(route, http))
    app.all('/api/*', http => {
      this.note(http, null, undefined, 404, 'no such address')
      return http.json({ detail: 'Not Found' }, 404)
    })
    const trees = {
      app: serveStatic({ root: `${OUT}/app` }),
      site: serveStatic({ root: `${OUT}/site` }),
      none: async () => undefined,
    }
    app.get('*', (http, next) => {
      const host = http.req.header('host') ?? ''
      return trees[tree ?? (host.startsWith('app') ? 'app' : 'site')](http, next)
    })
    return app
  }

  private async answer(route: Route, http: Context) {
    const { world } = this
    const local = route.path.startsWith('/local/')
    let person = null as Ask['maybeMe'] | null
    let body: Record<string, unknown> = {}
    try {
      const set = local ? undefined : takeReply(world, route.method, http.req.path)
      if (set?.delay_ms) await new Promise(done => setTimeout(done, set.delay_ms))
      body = await readBody(http)
      const token = http.req.header('authorization')?.replace(/^Bearer /, '')
      try {
        person = readToken(world, token).person
      } catch (error) {
        if (!route.open && set?.status === undefined) throw error
      }
      if (set?.status !== undefined) {
        this.note(http, person?.user_id ?? null, body, set.status)
        return http.json((set.body ?? {}) as object, set.status as 200)
      }
      const query = http.req.query()
      const stranger = local ? undefined : Object.keys(query).find(name => !route.query.includes(name))
      const fault = stranger ? `unexpected query "${stranger}"` : wrongFields(route.fields, body)
      if (fault) {
        this.note(http, person?.user_id ?? null, body, 422, fault)
        console.warn(`[backend] ${route.method} ${http.req.path}: ${fault}`)
        return http.json({ detail: fault }, 422)
      }
      const ask = {
        world,
        me: person as Ask['me'],
        maybeMe: person ?? undefined,
        body,
        query,
        params: http.req.param() as Record<string, string>,
        header: (name: string) => http.req.header(name),
        origin: http.req.header('origin') ?? new URL(http.req.url).origin,
        http,
      } as Ask
      const reply = await route.answer(ask)
      if (!local)
        this.note(http, person?.user_id ?? null, body, reply instanceof Response ? reply.status : 200)
      return reply instanceof Response ? reply : http.json((reply ?? {}) as object)
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      if (!local) this.note(http, person?.user_id ?? null, body, error.status)
      return http.json(error.body, error.status as 400, error.headers)
    }
  }

  private note(http: Context, userId: number | null, body: unknown, status: number, fault?: string) {
    const { method, path } = http.req
    this.world.note({
      method,
      path,
      query: http.req.query(),
      headers: http.req.header(),
      body,
      user_id: userId,
      status,
      fault,
    })
  }

  private connectRealtime() {
    this.realtime.use((socket, next) => {
      try {
        const { person } = readToken(this.world, socket.handshake.auth.token)
        if (this.world.cutOff.has(person.user_id)) throw refuse(503, 'cut off')
        socket.data.userId = person.user_id
        next()
      } catch {
        next(new Error('unauthorized'))
      }
    })
    this.realtime.on('connection', socket => {
      const { userId } = socket.data
      socket.join(`user ${userId}`)
      socket.onAny((event: string, ...rest: unknown[]) => {
        const reply =
          typeof rest.at(-1) === 'function' ? (rest.pop() as (answer: unknown) => void) : undefined
        const payload = (rest[0] ?? {}) as Record<string, unknown>
        const { world } = this
        const heard = this.listeners.filter(listener => listener.event === event)
        const fault = heard[0] ? wrongFields(heard[0].fields, payload) : 'no such event'
        world.note({ event, payload, user_id: userId, fault })
        if (fault) return console.warn(`[backend] realtime ${event}: ${fault}`)
        const me = world.find({ user_id: userId })
        if (!me) return
        const answers = heard.map(listener => listener.hear(me, payload, world, socket.id))
        reply?.(answers[0] ?? {})
      })
    })
  }
}

async function readBody(http: Context): Promise<Record<string, unknown>> {
  const type = http.req.header('content-type') ?? ''
  if (http.req.method === 'GET' || http.req.method === 'DELETE') return {}
  if (type.startsWith('multipart/form-data')) return http.req.parseBody()
  const text = await http.req.text()
  if (!text) return {}
  try {
    const value: unknown = JSON.parse(text)
    if (value && typeof value === 'object' && !Array.isArray(value)) return value as Record<string, unknown>
  } catch {}
  throw refuse(422, 'The body is not a JSON object')
}

function takeReply(world: World, method: string, path: string) {
  const segments = path.split('/')
  const at = world.replies.findIndex(reply => {
    const wanted = reply.path.split('/')
    return (
      reply.method === method &&
      wanted.length === segments.length &&
      wanted.every((segment, i) => segment === '*' || segment === segments[i])
    )
  })
  const reply = world.replies[at]
  if (reply && --reply.times <= 0) world.replies.splice(at, 1)
  return reply
}
