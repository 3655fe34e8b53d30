const verdicts = new Map([
  ['approved', 'approved'],
  ['verified', 'approved'],
  ['pending', 'pending'],
  ['rejected', 'rejected'],
  ['failed', 'rejected'],
] as const)

/** How the review of a document stands, by any of the backend's words in any letter case. Nothing for other words. */
export const reviewOf = (status: unknown) =>
  (verdicts as Map<string, 'approved' | 'pending' | 'rejected'>).get(String(status).toLowerCase())
