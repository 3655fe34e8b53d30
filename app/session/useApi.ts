import { service } from '#core/page/service.ts'

export { friendlyError } from '#core/errors/friendly-error.ts'
export { parseRateLimit } from '#core/errors/rate-limit.ts'

/** The app's way to the backend. */
export const useApi = () => service
