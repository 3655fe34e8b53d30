export type Severity = 'critical' | 'high' | 'medium' | 'low' | 'info'
export type ScanStatus = 'pass' | 'warn' | 'fail'

export interface SecurityFinding {
  title?: string
  detail?: string | null
  /** Where the problem lies: a file and its line, for instance. */
  location?: string | null
  severity?: Severity | (string & {}) | null
}

/** One run of one category of checks. */
export interface SecurityScan {
  scan_id: number | string
  /** "deps-node", "headers" … or a newer one. */
  category: string
  /** The part of the system: "backend", "web", "mobile" or "all". */
  platform?: string | null
  scan_date: string
  /** The highest among the findings. */
  severity: Severity | (string & {})
  status: ScanStatus | (string & {})
  findings_count: number
  /** Lists of scans come without them. */
  findings?: SecurityFinding[]
  branch?: string | null
  commit_sha?: string | null
}

/** Reply of `/api/admin/security/posture`: how the whole system stands. */
export interface SecurityPosture {
  /** 0 to 100. */
  posture_score?: number
  overall_status?: ScanStatus | (string & {})
  worst_severity?: Severity | (string & {})
  total_findings?: number
  /** Missing when nothing was ever scanned. */
  last_scan_at?: string | null
  /** The latest scan of each category, with its findings. */
  categories?: SecurityScan[]
}

/** Reply of `/api/admin/security/scans`. */
export interface SecurityScanList {
  items?: SecurityScan[]
}
