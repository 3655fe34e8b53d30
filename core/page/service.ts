import { OFFLINE } from '../errors/offline.ts'
import type { ApiUtilsModule, RequestOptions } from '../globals/session.ts'

/** For what the person doesn't wait for, or was told that it goes out later: without a network it waits for one. */
export const LATER: RequestOptions = { now: false }

/** Looked up at every call: the shared modules may load after the code that uses them. */
function shared(): ApiUtilsModule {
  if (!window.ApiUtils) throw new Error('ApiUtils not loaded')
  return window.ApiUtils
}
/**
 * For what goes out now or not at all: without a network, nothing leaves the device, and nobody has to ask whether it
 * arrived. Not every page tells the shared modules of its network, and files they try to send all the same.
 */
function online(): ApiUtilsModule {
  if (shared()._isOffline || navigator.onLine === false)
    throw Object.assign(new Error(OFFLINE), { isOffline: true })
  return shared()
}
const sender = ({ now }: RequestOptions) => (now ? online() : shared())
const withBody =
  (method: 'post' | 'put' | 'patch') =>
  async <T>(path: string, body?: unknown, options?: RequestOptions) => {
    const how = { now: true, ...options }
    return sender(how)[method]<T>(path, body, how)
  }

/**
 * The way to ask the service, for app and site. Paths begin with `/api/`; replies have the type that the caller names.
 * What is written goes out now or not at all, so that nothing happens hours after somebody gave it up.
 */
export const service = {
  get: async <T>(path: string, ...options: [RequestOptions?]) => shared().get<T>(path, ...options),
  post: withBody('post'),
  put: withBody('put'),
  patch: withBody('patch'),
  async del<T>(path: string, options?: RequestOptions) {
    const how = { now: true, ...options }
    return sender(how).delete<T>(path, how)
  },
  upload: async <T>(path: string, form: FormData, ...options: [RequestOptions?]) =>
    online().upload<T>(path, form, ...options),
}

/** A way to ask. Functions that app and site share take another one where a page has its reasons. */
export type Way = Pick<typeof service, 'get' | 'post' | 'put' | 'del'>
