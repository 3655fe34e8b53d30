import { audienceLabel, moderationRules } from '#core/live/choices.ts'
import type { GoLiveDraft } from '#web/live/start/draft.ts'
import { formats } from '#web/live/start/formats.ts'

/** Names of the rules that hold in the chat. A rule that the site doesn't know goes by its key. */
const rulesOf = ({ moderation }: GoLiveDraft): string[] =>
  Object.entries(moderation).flatMap(([rule, isOn]) =>
    isOn ? (moderationRules[rule as keyof typeof moderationRules]?.label ?? rule) : [],
  )

/** All that was chosen for a stream, in words. */
export const summaryOf = (draft: GoLiveDraft) => ({
  format: formats.find(({ value }) => value === draft.format)?.summary ?? draft.format,
  title: draft.title.trim() ? draft.title : '(No title)',
  tags: draft.tags,
  goal: draft.goal.trim() && `Goal: ${draft.goal}`,
  audience: `Audience: ${audienceLabel(draft.audience)}`,
  rules: rulesOf(draft),
  mood: draft.format === 'audio' && draft.mood ? `Mood: ${draft.mood}` : '',
})
