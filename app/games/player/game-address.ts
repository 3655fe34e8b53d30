/** Of a game's page in the app's frame. `route` is the one of the games' catalog. */
export function gameAddress(route: string, match?: string, roomCode?: string): string {
  const query = ['embed=1']
  if (match) query.push(`match=${encodeURIComponent(match)}`)
  if (roomCode) query.push(`roomcode=${encodeURIComponent(roomCode)}`)
  return `${route}index.html?${query.join('&')}`
}
