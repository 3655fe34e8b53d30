import { keptRoom } from '#core/games/own-room.ts'
import { gamePage } from '#core/games/pages.ts'
import { isLinkWanted } from '#web/navigation/ask-about-link.ts'
import type { GroupRoom } from './group-room.ts'

/** Joins the room that the page's address names, or goes back into the one that the person is in. The others see who comes. */
export async function joinByAddress(room: GroupRoom) {
  const code = new URLSearchParams(location.search).get('roomcode')?.trim().toUpperCase()
  const kept = keptRoom()
  const isHere = !!kept && location.pathname.startsWith(gamePage(kept.game_name) ?? '-')
  // They are in it already.
  if (isHere && (!code || code === kept.room_code)) await room.join(kept.room_code)
  else if (code) {
    const note = "The others in it will see that it's you."
    if (await isLinkWanted(`Join room ${code}?`, note, 'Join')) await room.join(code)
  }
  // From here on the room is kept. Whoever has left it, or played in it, isn't led back by loading the page again.
  if (code && room.state) forgetCode()
}

function forgetCode() {
  const address = new URL(location.href)
  address.searchParams.delete('roomcode')
  history.replaceState(history.state, '', address)
}
