/*
 * Asks the backend for the feature gates, for PATIENCE milliseconds at most.
 */
import { directRequest, PATIENCE } from '../http/direct.ts'

export const fetchGates = () =>
  directRequest('/api/trust/feature-gates', { signal: AbortSignal.timeout(PATIENCE) })
