/** What the phone app is told about newer web content. Without `latest_bundle_sha` there is nothing to install. */
export interface UpdateManifest {
  latest_bundle_sha: string | null
  bundle_url: string | null
  /** Of the archive, hexadecimal. */
  sha256: string | null
  /** Bytes. */
  file_size: number
  manifest_serial: number
  rollback_to: string | null
  min_native_version: string
  force_update: boolean
  /** Ed25519, base64. */
  manifest_signature: string | null
}

export interface UpdateEvent {
  bundle_sha: string
  event_type:
    | 'manifest_check_failed'
    | 'verify_failed'
    | 'incompatible_native'
    | 'download_started'
    | 'download_failed'
    | 'download_succeeded'
    | 'apply_failed'
  client_native_version: string
  error_message: string | null
}

/** The web content that phones of a platform and channel get: a row of GET `/api/updates/health`. */
export interface ActiveUpdateBundle {
  platform: string
  channel: string
  bundle_sha: string
  /** Of the shell that it was built with, and the oldest that can run it. */
  native_version?: string | null
  min_native_version?: string | null
  published_at?: string | null
  /** It came back: a newer one was withdrawn. */
  is_rollback?: boolean
}
/** Body of POST `/api/updates/rollback`. */
export interface UpdateRollbackRequest {
  target_bundle_sha: string
  platform: string
  channel: string
}
