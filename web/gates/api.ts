import { directRequest } from '../http/direct.ts'

export const fetchGates = (signal: AbortSignal) => directRequest('/api/trust/feature-gates', { signal })
