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
