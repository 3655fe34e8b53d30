/*
 * Reads an opponent's name and picture from whichever field isn't empty, the `MatchListEntry` one
 * first. Without any, the name is '', but the picture can be null or undefined.
 */
import type { MatchListEntry } from '../records/discovery.ts'

/** Somebody to challenge, from whichever list they were chosen. */
export interface Opponent
  extends Partial<
    Pick<MatchListEntry, 'profile_secure_id' | 'nickname' | 'profile_photo' | 'online_status'>
  > {
  nick_name?: string
  primary_photo_url?: string | null
}

export const nameOf = ({ nickname, nick_name }: Opponent) => nickname || nick_name || ''
export const photoOf = ({ profile_photo, primary_photo_url }: Opponent) => profile_photo || primary_photo_url
