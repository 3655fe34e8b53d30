/** What the address calls a view, or a form that lies over one. */
export type ViewName = 'search' | 'manage' | 'create' | 'edit'

function addressOf(view: ViewName | null): URL {
  const address = new URL(location.href)
  if (view) address.searchParams.set('view', view)
  else address.searchParams.delete('view')
  return address
}
/**
 * Writes the view into the address. A view is a step that the browser can go back; its end isn't. The state tells the
 * site's navigation that the page answers such steps by itself. A page that was opened at a view is there already.
 */
export function updateUrlParam(view: ViewName | null) {
  if (view && view !== viewOfAddress()) history.pushState({ partiesView: view }, '', addressOf(view))
  else nameView(view)
}
/** The same for a form, and for what it lay over: whatever lies open has a step of its own. */
export const nameView = (view: ViewName | null) =>
  history.replaceState({ ...history.state, partiesView: view }, '', addressOf(view))

export const viewOfAddress = () => new URLSearchParams(location.search).get('view')

/** Of a link that somebody shared, or of a notification. */
export function partyOfAddress(): number | undefined {
  const query = new URLSearchParams(location.search)
  const id = query.get('party') ?? query.get('id') ?? ''
  return /^\d{1,15}$/.test(id) ? Number(id) : undefined
}
