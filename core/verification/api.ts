import { service } from '../page/service.ts'
import type { ConsentRecord } from '../records/verification.ts'

const CONSENT = '/api/consent'

export const fetchConsents = async () =>
  (await service.get<{ consents?: ConsentRecord[] } | null>(CONSENT))?.consents ?? []
export const grantBiometric = () => service.post(CONSENT, { consent_type: 'biometric', granted: true })
