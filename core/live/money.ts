/** Money as live rooms show it: 500 cents are "$5", 250 are "$2.50". Nothing where the amount is missing. */
export function shortMoney(cents: number | null | undefined): string {
  if (!Number.isFinite(cents)) return ''
  const dollars = cents! / 100
  return `$${Number.isInteger(dollars) ? dollars : dollars.toFixed(2)}`
}
