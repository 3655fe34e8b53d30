/** Keys of per-tab storage for the checks of a face and a document. */
export const verificationTabKeys = {
  /** "true" once the person has read why identities are checked. */
  explainerSeen: 'livenessExplainerSeen',
  /** "1" after a passed check, until the explorer has told what it opened. */
  justVerified: 'liveness_just_verified',
  /** How the last face check on the site went. */
  facePassed: 'livenessCheckPassed',
  faceScore: 'livenessScore',
  faceSession: 'livenessSessionId',
  /** Under which the identity service knows the person. */
  applicant: 'sumsubApplicantId',
  /** "true" once the site's page has held a photo of a document. */
  idScanned: 'idScanCompleted',
  /** How its check went. */
  idPassed: 'idVerificationPassed',
  idStatus: 'idVerificationStatus',
  idFailed: 'idVerificationFailed',
  idReason: 'idVerificationReason',
} as const
