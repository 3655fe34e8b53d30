/** Keys of local storage that belong to a session. */
export const sessionKeys = {
  accessToken: 'jwt',
  refreshToken: 'refresh_token',
  oldToken: 'token',
  email: 'userEmail',
  nickname: 'userNickname',
  /**
   * Set by a sign-out, removed by every sign-in: while it stands, nobody restores a session from the cookie. "1" until
   * the backend has heard of the sign-out, then "told".
   */
  signedOut: 'lu_signed_out',
  onboardingCompleted: 'onboarding_completed',
  onboardingNeeded: 'onboarding_needed',
  /** Set while the person has new terms to accept. */
  termsNeeded: 'lu_terms_needed',
  headerAvatar: 'lu_header_avatar',
  dismissedTips: 'edu_dismissed',
  /** Dismissed tips that the backend hasn't confirmed yet. */
  unsentTips: 'edu_unsent',
  stealthMode: 'lu_stealth_mode',
  /** When the reminder to complete the profile was last closed, in milliseconds since the epoch. */
  completenessDismissed: 'lu_completeness_bar_dismissed',
  launchedBefore: 'lu_launched_before',
  oauthState: 'oauth_state',
  oauthStateExpiry: 'oauth_state_expiry',
  oauthCodeVerifier: 'oauth_code_verifier',
  /** Until when a sign-in with a provider that began on the site may come back, in milliseconds since the epoch. */
  providerBegan: 'lu_provider_began',
} as const

/** Keys of per-tab storage. */
export const tabKeys = {
  draftToken: 'draftToken',
  /** Where the provider sign-in that began in this tab leads. Checked when it is followed. */
  oauthReturn: 'oauth_return_url',
  /** The address that a reset link was last sent to. */
  resetEmail: 'password_reset_email',
  /** When it was last sent once more, in milliseconds since the epoch. */
  resetResent: 'password_reset_last_resend_time',
  /** What tells this device from others, for a sign-in with a provider. */
  fingerprint: 'deviceFingerprint',
  /** Why the session in this tab ended, until the sign-in page has said it. */
  endNotice: 'lu_session_end',
  /** What the next page has to say, as JSON. */
  notice: 'lu_notice',
  /** Where somebody wanted to go when they had to sign in first, and who. */
  wantedPlace: 'lu_wanted_place',
  /** Where a button of ours has just led, and when. */
  ownWay: 'lu_own_way',
  /** The links that the phone has opened here, a line each. */
  linksFollowed: 'lu_links_followed',
  /** What an administrator got for proving once more who they are. */
  adminStepUp: 'admin_mfa_session',
} as const
