import { keptRoom } from '#core/games/own-room.ts'
import { gamePage } from '#core/games/pages.ts'
import { isLinkWanted } from '#web/navigation/ask-about-link.ts'
import type { GroupRoom } from './group-room.ts'

/** Joins the room that the page's address names, or goes back into the one that the person is in. The others see who comes. */
export async function joinByAddress({ join }: GroupRoom) {
  const code = new URLSearchParams(location.search).get('roomcode')?.trim().toUpperCase()
  const kept = keptRoom()
  const isHere = !!kept && location.pathname.startsWith(gamePage(kept.game_name) ?? '-')
  // They are in it already.
  if (isHere && (!code || code === kept.room_code)) return join(kept.room_code)
  if (!code) return
  const note = "The others in it will see that it's you."
  if (await isLinkWanted(`Join room ${code}?`, note, 'Join')) await join(code)
}
