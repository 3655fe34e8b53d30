import { useApi } from '../session/useApi.ts'

/** Now or not at all: the screen waits for it. */
export const acceptTerms = () => useApi().post('/api/auth/accept-terms', {})
