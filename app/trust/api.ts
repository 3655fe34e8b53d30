/*
 * Fetches the state of the feature gates, which may be null.
 */
import type { FeatureGateStatus } from '#core/records/gates.ts'
import { useApi } from '../session/useApi.ts'

const api = useApi()

export const fetchGates = () => api.get<FeatureGateStatus | null>('/api/trust/feature-gates')
