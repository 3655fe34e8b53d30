// To be built: the map mode. The start of the page and the mode switch call these.

/** The catalogue and the person's own statuses; once a page. */
export async function loadFindmeStatuses() {}
export async function performFindmeSearch() {}
export const hasSearched = (): boolean => false
/** Builds the map on its fresh place, or refreshes the one that is there. */
export function initFindmeMap() {}
