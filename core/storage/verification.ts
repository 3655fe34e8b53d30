/** Keys of per-tab storage for the face check. */
export const verificationTabKeys = {
  /** "true" once the person has read why identities are checked. */
  explainerSeen: 'livenessExplainerSeen',
  /** "1" after a passed check, until the explorer has told what it opened. */
  justVerified: 'liveness_just_verified',
} as const
