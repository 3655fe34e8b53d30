/** What administrators hear as it happens. */
export type ModerationAlert = { timestamp: string } & (
  | {
      type: 'new_report'
      report_id: number
      reporter_nickname: string
      reported_nickname: string
      report_type: string
    }
  | { type: 'ai_action'; reported_user_id: number; action: string; reasoning: string; model: string }
)
