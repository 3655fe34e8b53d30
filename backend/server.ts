/*
 * Runs the HTTP side of the backend. Routes and realtime listeners are joined once at the start;
 * after that a Hono app is built for each listening server and for each direct fetch. An API
 * request goes through answer, which may use up a set reply, reads body and person, checks the
 * fields, calls the route and notes the result in the world's log. Other GET requests fall through
 * to the built files. A reset swaps the whole world, so connections and media get it through a
 * function instead of holding it.
 */
import { createServer, type Server as HttpServer } from 'node:http'
import { getRequestListener } from '@hono/node-server'
import { type Context, Hono, type Next } from 'hono'
import { compress } from 'hono/compress'
import { cors } from 'hono/cors'
import { etag } from 'hono/etag'
import { builtFiles } from './built-files.ts'
import { Connections } from './connections.ts'
import { join } from './files.ts'
import { type Ask, type Listener, Refusal, type Route, refuse, wrongFields } from './kit.ts'
import { ports } from './ports.ts'
import { readCookie, readToken } from './sessions.ts'
import { cookieFrom } from './sign-in.ts'
import { fileOf, movedTo } from './site-addresses.ts'
import { openMedia } from './stand-ins/media/door.ts'
import { World } from './world.ts'

/**
 * An empty OUT counts as unset too, because of the || operator. The folder is expected to hold
 * site and app.
 */
const OUT = process.env.OUT || 'dist'
/** For how many seconds a browser remembers which requests another origin may send: as long as any does. */
const PREFLIGHT_AGE = 7200

/** Whoever joins in steps has no token yet: for these the cookie is enough. */
const CHECKS = /^\/api\/(auth\/liveness|auth\/verify-id|verify|consent)(\/|$)/

export type Tree = keyof typeof ports

/** One backend: its state, its REST addresses and its realtime channel, on any number of ports. */
export class Backend {
  /**
   * Replaced as a whole by a reset, so a kept reference goes stale. A request takes it once at its
   * start and works with that one to the end.
   */
  world: World
  private readonly connections: Connections
  private readonly servers: HttpServer[] = []

  private constructor(
    private readonly routes: Route[],
    listeners: Listener[],
  ) {
    // The order matters: newWorld reads this.connections at once, so that has to exist first.
    // Connections in turn gets a function, because there is no world yet.
    this.connections = new Connections(listeners, () => this.world)
    this.world = this.newWorld()
  }

  /**
   * The way to get a Backend, since the modules are joined asynchronously and a constructor cannot
   * wait for them.
   */
  static async start(): Promise<Backend> {
    return new Backend(await join<Route>('routes'), await join<Listener>('realtime'))
  }

  /** A reset ends all connections, since their people are new ones afterwards. */
  private newWorld(): World {
    const { connections } = this
    return new World({
      emit: (userId, event, payload, except) => connections.emit(userId, event, payload, except),
      emitTo: (connection, event, payload) => connections.emitTo(connection, event, payload),
      online: userId => connections.online(userId),
      disconnect: userId => connections.cut(userId),
      endSession: (sessionId, why) => connections.endSession(sessionId, why),
      startAnew: () => {
        // The old connections end before the new world takes over. Requests already under way
        // finish with the old one.
        connections.endAll()
        this.world = this.newWorld()
      },
    })
  }

  /** Serves one of the built trees with the API beside it; port 0 takes any free one. */
  async listen(port: number, tree?: Tree): Promise<number> {
    const server = createServer(getRequestListener(this.http(tree).fetch))
    this.connections.attach(server)
    openMedia(server, () => this.world)
    this.servers.push(server)
    await new Promise<void>((resolve, reject) => {
      server.once('error', reject).listen(port, '127.0.0.1', resolve)
    })
    // Read back from the server, since with port 0 the system picks the number.
    return (server.address() as { port: number }).port
  }

  /** Answers one request without a port. */
  async fetch(request: Request): Promise<Response> {
    return this.http().fetch(request)
  }

  /**
   * Closing a server alone would wait for its open connections, so these are cut first. Node
   * leaves upgraded sockets out of closeAllConnections, which is why the realtime ones are ended
   * separately. The method does not wait until the ports are free.
   */
  async stop() {
    this.connections.endAll()
    for (const server of this.servers) {
      server.closeAllConnections()
      server.close()
    }
  }

  private http(tree?: Tree) {
    const app = new Hono()
    app.use(compress())
    const others = cors({ origin: sameMachine, credentials: true, maxAge: PREFLIGHT_AGE })
    for (const path of ['/api/*', '/local/*']) app.use(path, others)
    for (const route of this.routes) app.on(route.method, route.path, http => this.answer(route, http))
    app.all('/api/*', http => {
      this.note(http, null, undefined, 404, 'no such address')
      console.warn(`[backend] ${http.req.method} ${http.req.path}: no such address`)
      return http.json({ detail: 'Not Found' }, 404)
    })
    const site = builtFiles(`${OUT}/site`, fileOf)
    const trees = {
      app: builtFiles(`${OUT}/app`),
      site: (http: Context, next: Next) => {
        const elsewhere = movedTo(http.req.path, new URL(http.req.url).search)
        return elsewhere ? Promise.resolve(http.redirect(elsewhere)) : site(http, next)
      },
      // Passing on leads to Hono's own 404, so such a port has the API and no pages.
      none: (_: Context, next: Next) => next(),
    }
    // A tree given to listen wins; the host name decides only where none was given.
    app.get('*', etag(), (http, next) => trees[tree ?? treeOf(http.req.header('host') ?? '')](http, next))
    return app
  }

  /**
   * The order of the steps decides which fault is told. A malformed body gives 422 even without a
   * session, while a missing session is refused before the query and the fields are checked.
   */
  private async answer(route: Route, http: Context) {
    const { world } = this
    const local = route.path.startsWith('/local/')
    let person = null as Ask['maybeMe'] | null
    let body: Record<string, unknown> = {}
    const note = (status: number, fault?: string) => {
      if (!local) this.note(http, person?.user_id ?? null, body, status, fault)
    }
    try {
      // Local routes neither use up set replies nor appear in the log, so a test can set and read
      // both without disturbing them.
      const set = local ? undefined : takeReply(world, route.method, http.req.path)
      // A set reply with a delay but no status only slows the request down; the real route still
      // answers.
      if (set?.delay_ms) await new Promise(done => setTimeout(done, set.delay_ms))
      body = await readBody(http)
      const token = http.req.header('authorization')?.replace(/^Bearer /, '')
      try {
        // A token wins over the cookie, which counts only on the paths in CHECKS. The pattern
        // wants a slash or the end after the name, so /api/verify/x passes and /api/verifying does
        // not.
        const cookie = !token && CHECKS.test(route.path) && cookieFrom({ http, origin: originOf(http) })
        person = cookie ? readCookie(world, cookie) : readToken(world, token).person
      } catch (error) {
        // On an open route a missing or unknown token is no fault: person stays null and the
        // handler sees maybeMe as undefined. A set reply with a status goes out without a session
        // as well.
        if (!route.open && set?.status === undefined) throw error
      }
      // From here the route is not run, so a set reply changes nothing in the world, and the query
      // and fields stay unchecked. A text body is sent as HTML, anything else as JSON.
      if (set?.status !== undefined) {
        note(set.status)
        return typeof set.body === 'string'
          ? http.html(set.body, set.status as 200)
          : http.json((set.body ?? {}) as object, set.status as 200)
      }
      const query = http.req.query()
      // Names only the first unknown query parameter, and the fields are checked only if there is
      // none.
      const stranger = Object.keys(query).find(name => !route.query.includes(name))
      const fault = stranger ? `unexpected query "${stranger}"` : wrongFields(route.fields, body)
      if (fault) {
        note(422, fault)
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
        origin: originOf(http),
        http,
      } as Ask
      // A handler may return a finished Response, a plain object or nothing; nothing becomes an
      // empty object with status 200.
      const reply = await route.answer(ask)
      note(reply instanceof Response ? reply.status : 200)
      return reply instanceof Response ? reply : http.json((reply ?? {}) as object)
    } catch (error) {
      // Refusals are expected answers and keep their own status, body and headers. Anything else
      // thrown is told in full to the log and the console, while the caller gets a general 500.
      if (error instanceof Refusal) {
        note(error.status)
        return http.json(error.body, error.status as 400, error.headers)
      }
      note(500, String(error))
      console.error(`[backend] ${route.method} ${http.req.path}:`, error)
      return http.json({ detail: 'Internal Server Error' }, 500)
    }
  }

  private note(http: Context, userId: number | null, body: unknown, status: number, fault?: string) {
    const { method, path } = http.req
    this.world.note({
      method,
      path,
      query: http.req.query(),
      headers: http.req.header(),
      body: withoutPictures(body),
      user_id: userId,
      status,
      fault,
    })
  }
}

/** Pictures would fill the log within minutes, and faces and documents have no place in it. */
const withoutPictures = (body: unknown) =>
  body && typeof body === 'object'
    ? Object.fromEntries(
        Object.entries(body).map(([name, value]) => [
          name,
          typeof value === 'string' && value.startsWith('data:') ? value.slice(0, 40) : value,
        ]),
      )
    : body

/** One port can serve everything, by the name that it is asked for: `app-1.localhost`, or by one of the known ports. */
function treeOf(host: string): Tree {
  // The colon belongs to the comparison, so a known port 8000 does not match a host that ends in
  // 18000.
  const known = (Object.keys(ports) as Tree[]).find(tree => host.endsWith(`:${ports[tree]}`))
  return known ?? (host.startsWith('app') ? 'app' : 'site')
}

/** Phones have their pages on board: Android under `https://localhost`, an iPhone under `capacitor://localhost`. */
const sameMachine = (origin: string) =>
  /^(https?|capacitor):\/\/([a-z0-9-]+\.)?(localhost|127\.0\.0\.1)(:\d+)?$/.test(origin) ? origin : null

/** The origin of the page that asks. A navigation names it in its referrer only. */
function originOf(http: Context): string {
  const own = new URL(http.req.url).origin
  const referrer = http.req.header('referer')
  const asking =
    http.req.header('origin') ?? (referrer && URL.canParse(referrer) ? new URL(referrer).origin : own)
  return sameMachine(asking) ?? own
}

async function readBody(http: Context): Promise<Record<string, unknown>> {
  const type = http.req.header('content-type') ?? ''
  if (http.req.method === 'GET' || http.req.method === 'DELETE') return {}
  if (type.startsWith('multipart/form-data')) return http.req.parseBody()
  const text = await http.req.text()
  // An empty body counts as an empty object, so it is left to the field check to name what is
  // missing.
  if (!text) return {}
  try {
    const value: unknown = JSON.parse(text)
    // Arrays, null and bare values such as 7 parse well but have no fields. They fall through to
    // the same refusal as broken JSON.
    if (value && typeof value === 'object' && !Array.isArray(value)) return value as Record<string, unknown>
  } catch {}
  throw refuse(422, 'The body is not a JSON object')
}

/** Whether an address with stars for single segments means this path. */
export function meets(pattern: string, path: string): boolean {
  const wanted = pattern.split('/')
  const segments = path.split('/')
  return (
    wanted.length === segments.length &&
    wanted.every((segment, i) => segment === '*' || segment === segments[i])
  )
}

function takeReply(world: World, method: string, path: string) {
  // The earliest set reply that fits is taken, which keeps replies for one address in order. With
  // none, at is -1 and reply is undefined, so nothing is removed.
  const at = world.replies.findIndex(reply => reply.method === method && meets(reply.path, path))
  const reply = world.replies[at]
  // Counted down before the comparison: times 2 becomes 1 on the first use and the reply stays,
  // then 0 on the second and it goes.
  if (reply && --reply.times <= 0) world.replies.splice(at, 1)
  return reply
}
