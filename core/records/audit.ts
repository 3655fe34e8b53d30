/** Something that an administrator has done, or the service by itself. */
export interface AuditEntry {
  entry_id: number
  action?: string | null
  details?: AuditDetails | null
  created_date?: string | null
  /** Nobody did what the service does by itself. */
  admin_user_id?: number | null
  admin_nickname?: string | null
  admin_photo_url?: string | null
  target_user_id?: number | null
  target_nickname?: string | null
}

export interface AuditDetails {
  reason?: string | null
  duration_hours?: number
  outcome?: string
  category?: string
  [more: string]: unknown
}

/** Reply of GET `/api/admin/audit-log`. */
export interface AuditLogPage {
  entries: AuditEntry[]
  total_count: number
}
