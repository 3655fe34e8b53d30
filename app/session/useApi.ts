import type { ApiUtilsModule, RequestOptions } from '#core/globals/session.ts'

export { friendlyError } from '#core/errors/friendly-error.ts'
export { parseRateLimit } from '#core/errors/rate-limit.ts'

/** Looked up at every call: the shared modules load after the app's own code. */
async function shared(): Promise<ApiUtilsModule> {
  if (!window.ApiUtils) throw new Error('ApiUtils not loaded')
  return window.ApiUtils
}

const api = {
  get: async <T>(path: string) => (await shared()).get<T>(path),
  post: async <T>(path: string, body?: unknown, options?: RequestOptions) =>
    (await shared()).post<T>(path, body, options),
  put: async <T>(path: string, body?: unknown, options?: RequestOptions) =>
    (await shared()).put<T>(path, body, options),
  patch: async <T>(path: string, body?: unknown, options?: RequestOptions) =>
    (await shared()).patch<T>(path, body, options),
  del: async <T>(path: string, options?: RequestOptions) => (await shared()).delete<T>(path, options),
  upload: async <T>(path: string, form: FormData, options?: RequestOptions) =>
    (await shared()).upload<T>(path, form, options),
}

/** The app's way to the backend. Paths begin with `/api/`; replies have the type that the caller names. */
export const useApi = () => api
