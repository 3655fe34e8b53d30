/*
 * Turns the details of a trust score into rows to show, one function for each of three parts:
 * community, behavior and maturity. Fields are read through asNumber, and each row carries both
 * its plain value and the text made from it.
 */
import { asNumber, type Fields, type OwnScore } from '#core/trust/own-score.ts'

export interface Metric {
  label: string
  /** Below 0 for a penalty. */
  value: number
  /** None for a penalty. */
  max: number | null
  hint: string
  display: string
}

/**
 * With 12 in the field and a maximum of 15, the row reads "12 / 15".
 */
const points = (fields: Fields, label: string, field: string, max: number, hint = ''): Metric => {
  const value = asNumber(fields[field])
  return { label, value, max, hint, display: `${value} / ${max}` }
}

/**
 * The average and the percentage are rounded in their text only: 4.26 shows as "4.3 / 5" while the
 * value stays 4.26.
 */
export function communityMetrics({ details: { community } }: OwnScore): Metric[] {
  const rating = asNumber(community.avg_date_rating)
  const again = asNumber(community.would_meet_again_pct)
  return [
    {
      label: 'Avg Date Rating',
      value: rating,
      max: 5,
      hint: 'Get rated after dates to earn points',
      display: `${rating.toFixed(1)} / 5`,
    },
    points(community, 'Date Rating Points', 'date_rating_pts', 15),
    points(community, 'Party Host Points', 'party_host_pts', 10, 'Host a party to earn host rating points'),
    {
      label: 'Would Meet Again %',
      value: again,
      max: 100,
      hint: "Attend dates — reviewers can mark 'would meet again'",
      display: `${Math.round(again)}%`,
    },
    points(community, 'Meet Again Points', 'meet_again_pts', 5),
  ]
}

export function behaviorMetrics({ details: { behavior } }: OwnScore): Metric[] {
  // Gives a list so that it can be spread into the rows: empty when nothing was taken, otherwise
  // one row. A field of 5 gives the value -5, shown with a true minus sign.
  const penalty = (label: string, field: string, hint: string): Metric[] => {
    const taken = asNumber(behavior[field])
    return taken ? [{ label, value: -taken, max: null, hint, display: `\u2212${taken}` }] : []
  }
  return [
    points(behavior, 'Response Rate', 'response_pts', 5, 'Reply to messages to improve your response rate'),
    points(behavior, 'Low Block Ratio', 'block_pts', 5),
    points(behavior, 'Low Report Ratio', 'report_pts', 5),
    ...penalty('No-Show Penalty', 'noshow_penalty', 'Missed a scheduled date'),
    ...penalty('Ghost Penalty', 'ghost_penalty', 'Ghosted a match'),
  ]
}

export function maturityMetrics({ details: { maturity } }: OwnScore): Metric[] {
  const age = points(maturity, 'Account Age', 'age_pts', 7, 'Score grows automatically over time')
  // Keeps the points as the value but shows the days as well: 40 days worth 3 points read "40 days
  // (3 / 7 points)".
  return [
    { ...age, display: `${asNumber(maturity.account_age_days)} days (${age.value} / 7 points)` },
    points(
      maturity,
      'Profile Completeness',
      'completeness_pts',
      5,
      'Complete your profile to earn these points',
    ),
    points(maturity, 'Recent Activity', 'activity_pts', 3, 'Stay active to keep your activity score'),
  ]
}
