import type { ApiUtilsModule, RequestOptions } from '../globals/session.ts'

/** For what the person doesn't wait for, or was told that it goes out later: without a network it waits for one. */
export const LATER: RequestOptions = { now: false }

/** Looked up at every call: the shared modules may load after the code that uses them. */
function shared(): ApiUtilsModule {
  if (!window.ApiUtils) throw new Error('ApiUtils not loaded')
  return window.ApiUtils
}
const withBody =
  (method: 'post' | 'put' | 'patch') =>
  async <T>(path: string, body?: unknown, options?: RequestOptions) =>
    shared()[method]<T>(path, body, { now: true, ...options })

/**
 * The way to ask the service, for app and site. Paths begin with `/api/`; replies have the type that the caller names.
 * What is written goes out now or not at all, so that nothing happens hours after somebody gave it up.
 */
export const service = {
  get: async <T>(path: string, ...options: [RequestOptions?]) => shared().get<T>(path, ...options),
  post: withBody('post'),
  put: withBody('put'),
  patch: withBody('patch'),
  del: async <T>(path: string, options?: RequestOptions) =>
    shared().delete<T>(path, { now: true, ...options }),
  upload: async <T>(path: string, form: FormData, ...options: [RequestOptions?]) =>
    shared().upload<T>(path, form, ...options),
}

/** A way to ask. Functions that app and site share take another one where a page has its reasons. */
export type Way = Pick<typeof service, 'get' | 'post' | 'put' | 'del'>
