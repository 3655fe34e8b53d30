import type { Context } from 'hono'
import type { ClientEvents } from '#core/records/events.ts'
import type { Person, World } from './world.ts'

/**
 * What a client may send, field by field. A trailing `?` makes the field optional; `null` is taken as absent
 * then. Anything else that arrives is refused, so that a wrong request shows at once.
 */
export type FieldType = 'text' | 'number' | 'flag' | 'list' | 'record' | 'any' | 'file'
export type Fields = Record<string, FieldType | `${FieldType}?`>

interface Types {
  text: string
  number: number
  flag: boolean
  list: unknown[]
  record: Record<string, unknown>
  // biome-ignore lint/suspicious/noExplicitAny: a value whose shape the route checks by itself
  any: any
  file: File
}
export type Body<F extends Fields> = {
  [K in keyof F]: F[K] extends `${infer T extends FieldType}?`
    ? Types[T] | undefined
    : F[K] extends FieldType
      ? Types[F[K]]
      : never
}

export interface Ask<F extends Fields = Fields> {
  world: World
  /** The person who is signed in. Open routes see nobody here unless they ask `maybeMe`. */
  me: Person
  maybeMe: Person | undefined
  body: Body<F>
  query: Record<string, string | undefined>
  params: Record<string, string>
  header: (name: string) => string | undefined
  /** The page's origin, or this backend's own. */
  origin: string
  /** The raw request and reply, for cookies, redirects and files. */
  http: Context
}

/** A refusal with the body that the clients know: `{detail}`, or another one given whole. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly body: Record<string, unknown>,
    readonly headers: Record<string, string> = {},
  ) {
    super(JSON.stringify(body))
  }
}
export const refuse = (status: number, detail: unknown) => new Refusal(status, { detail })

type Method = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'
type Answer = unknown | Promise<unknown>
export interface Route {
  method: Method
  path: string
  fields: Fields
  /** Query names that the address takes. */
  query: string[]
  /** Open to people who are not signed in. */
  open: boolean
  answer: (ask: Ask) => Answer
}
interface Options {
  open?: boolean
  query?: string[]
}

/** `get`, `post` … collect the routes of one file: `export default routes(on => { on.get('/api/…', ask => …) })`. */
export function routes(define: (on: RouteMaker) => void): Route[] {
  const list: Route[] = []
  const plain =
    (method: Method) =>
    (path: string, answer: (ask: Ask<Record<never, never>>) => Answer, options: Options = {}) => {
      list.push({
        method,
        path,
        fields: {},
        query: options.query ?? [],
        open: !!options.open,
        answer: answer as Route['answer'],
      })
    }
  const withBody =
    (method: Method) =>
    <const F extends Fields>(
      path: string,
      fields: F,
      answer: (ask: Ask<F>) => Answer,
      options: Options = {},
    ) => {
      list.push({
        method,
        path,
        fields,
        query: options.query ?? [],
        open: !!options.open,
        answer: answer as unknown as Route['answer'],
      })
    }
  define({
    get: plain('GET'),
    delete: plain('DELETE'),
    post: withBody('POST'),
    put: withBody('PUT'),
    patch: withBody('PATCH'),
  })
  return list
}
export interface RouteMaker {
  get: (path: string, answer: (ask: Ask<Record<never, never>>) => Answer, options?: Options) => void
  delete: (path: string, answer: (ask: Ask<Record<never, never>>) => Answer, options?: Options) => void
  post: WithBody
  put: WithBody
  patch: WithBody
}
type WithBody = <const F extends Fields>(
  path: string,
  fields: F,
  answer: (ask: Ask<F>) => Answer,
  options?: Options,
) => void

/** A client's events, and the coming and going of its connections. */
interface Heard extends ClientEvents {
  connect: Record<never, never>
  disconnect: Record<never, never>
}
export interface Listener {
  event: keyof Heard
  fields: Fields
  hear: (me: Person, payload: Record<string, unknown>, world: World, connection: string) => unknown
}
/** `export default events(on => { on('heartbeat', { timestamp: 'number' }, me => …) })`: what one file does about them. */
export function events(
  define: (
    on: <Event extends keyof Heard, const F extends Record<keyof Heard[Event], Fields[string]>>(
      event: Event,
      fields: F,
      hear: (me: Person, payload: Body<F> & Heard[Event], world: World, connection: string) => unknown,
    ) => void,
  ) => void,
): Listener[] {
  const list: Listener[] = []
  define((event, fields, hear) => {
    list.push({ event, fields, hear: hear as unknown as Listener['hear'] })
  })
  return list
}

/** Checks a body against its fields; returns what is wrong with it. */
export function wrongFields(fields: Fields, given: Record<string, unknown>): string | undefined {
  for (const name of Object.keys(given)) if (!Object.hasOwn(fields, name)) return `unexpected field "${name}"`
  for (const [name, spec] of Object.entries(fields)) {
    const value = given[name]
    const optional = spec.endsWith('?')
    if (value === undefined || value === null) {
      if (!optional) return `missing field "${name}"`
    } else if (!matches(spec.replace('?', '') as FieldType, value))
      return `field "${name}" is not a ${spec.replace('?', '')}`
  }
}

function matches(type: FieldType, value: unknown): boolean {
  switch (type) {
    case 'text':
      return typeof value === 'string'
    case 'number':
      return typeof value === 'number' && Number.isFinite(value)
    case 'flag':
      return typeof value === 'boolean'
    case 'list':
      return Array.isArray(value)
    case 'record':
      return typeof value === 'object' && !Array.isArray(value)
    case 'file':
      return value instanceof File
    case 'any':
      return true
  }
}

/** State that one file keeps for itself: `const walletOf = slot(() => new Map())`, then `walletOf(world)`. A reset starts it anew. */
export function slot<T>(make: (world: World) => T): (world: World) => T {
  const kept = new WeakMap<World, T>()
  return world => {
    let value = kept.get(world)
    if (value === undefined) {
      value = make(world)
      kept.set(world, value)
    }
    return value
  }
}
