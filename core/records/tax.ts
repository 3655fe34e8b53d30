/** Reply of `/api/tax/status`. */
export interface TaxStatus {
  /** "not_started" when absent. */
  tax_profile_status?: 'not_started' | 'pending' | 'verified' | 'failed'
  /** Approved cash-outs of the current year. */
  annual_earnings_cents: number
  annual_earnings_formatted: string
  /** From this level on, pages tell that the tax information will be needed. */
  warning_threshold_cents?: number
  /** How much of the year's limit is used up. */
  progress_pct?: number
  /** No cash-out until the tax information is verified. */
  is_blocked: boolean
}

/** Body of POST `/api/tax/w9`. */
export interface W9Submission {
  legal_first_name: string
  legal_last_name: string
  tax_id_type: 'ssn' | 'ein'
  /** As typed: with dashes or without. */
  tax_id: string
  address_line1: string
  address_line2: string
  city: string
  state: string
  zip_code: string
  is_us_person: true
  certify: boolean
}

/** Reply of `/api/tax/1099/{year}`. */
export interface Form1099Record {
  tax_year: number
  total_earnings_formatted: string
  status: string
  issued_at?: string | null
}

/** Detail of the 403 that a cash-out or purchase gets while the tax information is missing. */
export interface TaxGateDetail {
  reason: 'tax_verification_required'
  description?: string
}

/** Somebody's tax information as administrators see it. */
export interface AdminTaxProfile {
  user_id: number
  verification_status: 'verified' | 'pending' | 'failed' | (string & {})
  /** Of the year that was asked for. */
  annual_earnings_cents?: number | null
  tax_id_type?: string | null
  tax_id_last4?: string | null
  nickname?: string | null
  photo_url?: string | null
  submitted_date?: string | null
}
