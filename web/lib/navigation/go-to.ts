/** Opens a page by its name; `path` is for documents without the navigation module. */
export function goTo(page: string, query: Record<string, string> = {}, path = `/${page}`) {
  if (window.NavigationUtils) return void window.NavigationUtils.navigateTo(page, query)
  const search = new URLSearchParams(query)
  location.href = location.origin + path + (search.size ? `?${search}` : '')
}
