/*
 * Picks the words, icons and numbers that a finished stream is summed up with. What a viewer reads
 * depends on why it ended, what the host reads on its format. Nothing here keeps state or asks a
 * server: name, fans and sums are handed in, and the same input gives the same result.
 */
import type { LiveFormat, LiveSessionSummary } from '#core/records/live.ts'

interface Head {
  title: string
  subtitle: string
  icon: string
}
/**
 * The note on top fans has no `action`, so whoever shows a note must cope without a button.
 */
interface Note {
  icon: string
  title: string
  text: string
  /** What its button says. */
  action?: string
}

/**
 * A format added to `LiveFormat` fails type checking until it has a name here. The functions below
 * give no such warning: they treat it like 'solo' and 'multi'.
 */
export const formatNames: Record<LiveFormat, string> = {
  solo: 'Solo',
  multi: 'Group',
  date: '1:1',
  audio: 'Audio',
}

/**
 * The reason comes from the page's query, so it may be missing or a list. Anything but this exact
 * string counts as an ordinary end.
 */
const isModerated = (reason: unknown) => reason === 'admin_action'

/** For somebody who watched. */
export const viewerHead = (reason: unknown): Head =>
  isModerated(reason)
    ? { title: 'Live closed', subtitle: 'Moderation ended this session', icon: 'shield' }
    : { title: 'Thanks for watching', subtitle: 'The live session has ended', icon: 'favorite' }

/**
 * Asks the same question as `viewerHead`, so that heading and text agree on the reason.
 */
export const viewerWords = (reason: unknown) =>
  isModerated(reason)
    ? { title: 'Session ended for safety', text: 'You can head back and join another live room.' }
    : {
        title: 'You caught the live moment',
        text: 'Head back to discover another stream or keep chatting from Messages.',
      }

export const viewerNote: Note = {
  icon: 'forum',
  title: 'Stay in the moment',
  text: 'Open Messages if you matched, or head back for another live room.',
  action: 'Messages',
}

/**
 * A date leaves the name out; 'audio' with Ana gives 'Great hang, Ana'. 'solo' and 'multi' share
 * the last line.
 */
export function hostHead(format: LiveFormat, name: string): Head {
  if (format === 'date') return { title: 'Date wrapped', subtitle: 'Sweet evening', icon: 'favorite' }
  if (format === 'audio') return { title: 'Room closed', subtitle: `Great hang, ${name}`, icon: 'mic' }
  return { title: "That's a wrap", subtitle: `Great show, ${name}`, icon: 'celebration' }
}

/**
 * The fans matter to 'solo' and 'multi' alone. The first one is taken as the leader; nothing is
 * sorted here, so the order must be right already.
 */
export function hostNote(format: LiveFormat, fans: LiveSessionSummary['top_fans']): Note {
  if (format === 'date')
    return {
      icon: 'reply',
      title: 'Follow-up ready',
      text: 'Open messages to keep the conversation going.',
      action: 'Open chat',
    }
  if (format === 'audio')
    return {
      icon: 'mic',
      title: 'On stage tonight',
      text: 'Thank your speakers and invite listeners back next time.',
      action: 'Thank all',
    }
  // `||` also catches an empty nickname: '' becomes 'Your top fan led the night.'
  const text = fans.length
    ? `${fans[0]!.nickname || 'Your top fan'} led the night.`
    : 'Your most active supporters will appear here as gift data grows.'
  return { icon: 'workspace_premium', title: 'Top fans', text }
}

/** The stream in four numbers. */
export function tilesOf(format: LiveFormat, sums: Partial<LiveSessionSummary>): [string, number | string][] {
  // Missing sums count as 0, so even `{}` gives four complete tiles.
  const gifts: [string, number] = ['Gifts', sums.gifts_total_coins || 0]
  const hearts: [string, number] = ['Hearts', sums.hearts_count || 0]
  if (format === 'audio')
    return [
      ['Peak listeners', sums.peak_listeners || 0],
      hearts,
      gifts,
      ['Speakers', sums.speakers_count || 0],
    ]
  // The order of the tiles is part of the result: the test finds the chemistry score in second
  // place.
  if (format === 'date')
    return [
      ['Watched', sums.peak_viewers || 0],
      // A score of 0 is a score.
      ['Chemistry', sums.chemistry_score ?? 'Pending'],
      gifts,
      ['Messages', sums.messages_count || 0],
    ]
  return [
    ['Peak viewers', sums.peak_viewers || 0],
    hearts,
    gifts,
    ['New matches', sums.new_matches_count || 0],
  ]
}
