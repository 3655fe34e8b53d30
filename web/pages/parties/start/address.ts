/** What the address calls a view, or a form that lies over one. */
export type ViewName = 'search' | 'manage' | 'create' | 'edit'

/**
 * Writes the view into the address. A view is a step that the browser can go back; its end isn't. The state tells the
 * site's navigation that the page answers such steps by itself.
 */
export function updateUrlParam(view: ViewName | null) {
  const address = new URL(location.href)
  const state = { partiesView: view }
  if (view) {
    address.searchParams.set('view', view)
    history.pushState(state, '', address)
  } else {
    address.searchParams.delete('view')
    history.replaceState(state, '', address)
  }
}

export const viewOfAddress = () => new URLSearchParams(location.search).get('view')

/** Of a link that somebody shared, or of a notification. */
export function partyOfAddress(): number | undefined {
  const query = new URLSearchParams(location.search)
  const id = query.get('party') ?? query.get('id') ?? ''
  return /^\d{1,15}$/.test(id) ? Number(id) : undefined
}
