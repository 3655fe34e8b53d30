type Line = [
  nickname: string,
  status: 'verified' | 'pending' | 'failed',
  type: 'ssn' | 'ein',
  last4: string,
  surname: string,
  /** Before today. */
  days: number,
  /** What was cashed out this year and in the three before, in dollars. */
  ...dollars: number[],
]

/** Who has told the tax office's questions, besides those who sign in here. */
export const taxpayers: Line[] = [
  ['marisol', 'pending', 'ssn', '4417', 'Vega', 1, 1284.5, 310],
  ['kwame', 'pending', 'ssn', '0925', 'Boateng', 3, 462],
  ['henrik', 'failed', 'ssn', '7730', 'Dahl', 6, 918.25, 655.5],
  ['priya', 'verified', 'ein', '2086', 'Raman', 34, 3120, 2875.75, 940],
  ['odette', 'verified', 'ssn', '5512', 'Laurent', 71, 745.5, 1310, 402.5],
  ['kenji', 'verified', 'ssn', '3149', 'Mori', 160, 0, 689, 1204.25, 515],
  ['leila', 'verified', 'ssn', '8871', 'Haddad', 420, 538.75, 990.5, 873],
  ['mateo', 'failed', 'ein', '6604', 'Rojas', 455, 0, 420.5],
]
