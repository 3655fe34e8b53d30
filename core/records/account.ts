/** Asks for a code at a new address, which becomes the account's only with that code. */
export interface EmailChangeRequest {
  new_email: string
  password: string
}
export interface EmailChangeConfirmation {
  code: string
}

export interface PasswordChangeRequest {
  current_password: string
  new_password: string
  confirm_password: string
}

/** Turns the second factor on or off. */
export interface MfaSettingRequest {
  enabled: boolean
  /** To turn it off, where the account has one. */
  password?: string
}

export type ActivityCode =
  | 'LOGIN_SUCCESS'
  | 'LOGIN_FAIL'
  | 'MFA_SUCCESS'
  | 'MFA_FAIL'
  | 'PASSWORD_CHANGED'
  | 'DEVICE_TRUSTED'
  | 'EMAIL_VERIFIED'
  | 'VERIFY_RESET'
  | 'PHONE_VOIP_BLOCKED'

/** Something that happened to the account. */
export interface ActivityLogEntry {
  /** One of the known codes, or a new one. */
  action: ActivityCode | (string & {})
  /** The same in words. */
  label: string
  device: string
  ip: string
  timestamp: string
}

/** What the service knows of somebody, as a file to keep. */
export interface DataExport {
  data: unknown
  filename?: string
}

export interface AccountDeletionRequest {
  password: string
  reason: string
}

/** Hides the account until its owner comes back. */
export interface AccountDeactivationRequest {
  password: string
  /** Empty when none was given. */
  reason: string
}

/** Where a provider asks whether its account may be linked to this one. */
export interface OAuthLinkStartReply {
  authorize_url: string
}
