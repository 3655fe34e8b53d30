/** Why a sign-in with a provider came back without a result, by the backend's keys. */
const texts = new Map([
  ['access_denied', 'You declined the sign-in request. No account changes were made.'],
  ['invalid_state', 'The sign-in session expired. Please try again.'],
  ['missing_code', 'The sign-in provider did not return a valid response. Please try again.'],
  ['provider_error', 'Something went wrong while communicating with the sign-in provider. Please try again.'],
  [
    'email_conflict',
    'An account with this email already exists. Sign in with your email and password, then link this provider from Account settings.',
  ],
])

export const providerErrorText = (reason: string | null | undefined): string | undefined =>
  texts.get(reason ?? '')
