/** Beginnings of local storage keys for chats. What follows names the other person. */
export const chatKeys = {
  /** "1" once the warning about a risky conversation was closed. */
  riskDismissed: 'chat_context_dismissed_',
  /** "1" once the strip with safety advice was closed. */
  safetyDismissed: 'safety_strip_v1_',
  /** What is being typed. The ids of the writer and of the other person follow. */
  draft: 'lu:chat-draft:',
  /** Ids of messages whose alert was closed, as JSON. The ids of the reader and of the other person follow. */
  dismissedAlerts: 'dismissed_alerts_',
  /** Messages that wait for a connection, as JSON. */
  queued: 'lu:queued-chat:',
  /** Those that are being sent, or failed. */
  unsent: 'lu:unsent-chat:',
  /** When somebody looked at what can be looked at once (ms since the epoch). Ids of the person and the message follow. */
  untoldLook: 'lu:untold-look:',
  /** A whole key: emoji that somebody has picked, the latest first, as JSON. */
  recentEmoji: 'lu_recent_emojis',
  /** The same of the site, which has other emoji. */
  siteRecentEmoji: 'emoji_picker_recent',
  /** "1" once the tips for a first conversation were closed. */
  tipsDismissed: 'safety_tips_dismissed_',
} as const

/** Beginnings of keys of the tab's own storage. */
export const chatTabKeys = {
  /** The name of a file's message that got no answer yet, and when it went out (ms since the epoch). */
  unansweredFile: 'lu:unanswered-file:',
  /** What somebody has begun on the site in each conversation, as JSON. The writer's id follows. */
  siteDrafts: 'lu:site-drafts:',
} as const
