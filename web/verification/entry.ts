/** How somebody came to a check, and so where it leads. */
export interface Entry {
  fromTrustCenter: boolean
  /** The page that the check was missing for, with its whole address. Always one of this site. */
  safeReturnTo: string | null
}

function ownAddress(wanted: string | null): string | null {
  if (!wanted) return null
  try {
    const { href } = new URL(wanted, location.origin)
    return href.startsWith(`${location.origin}/`) ? href : null
  } catch {
    return null
  }
}

export function readEntry(query = new URLSearchParams(location.search)): Entry {
  return {
    fromTrustCenter: query.get('from') === 'trust-center',
    safeReturnTo: ownAddress(query.get('returnTo')),
  }
}
