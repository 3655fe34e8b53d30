import type { ApiErrorShape, ApiUtilsModule, RequestOptions } from '#core/globals/session.ts'

export { friendlyError } from '#core/errors/friendly-error.ts'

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

const detailOf = (source: unknown): unknown => {
  const { rawDetail, detail } = (source ?? {}) as ApiErrorShape
  return rawDetail ?? detail
}

/** The wait that the backend asks for when it has had too many requests; null for every other failure. */
export function parseRateLimit(
  status: unknown,
  source: unknown,
): { retryAfterSeconds: number | null } | null {
  if (status !== 429) return null
  const detail = (detailOf(source) ?? source) as { error?: unknown; remaining_time?: unknown } | null
  if (detail?.error !== 'rate_limited') return null
  const wait = detail.remaining_time
  return { retryAfterSeconds: Number.isFinite(wait) && (wait as number) > 0 ? (wait as number) : null }
}
