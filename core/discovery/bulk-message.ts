/** What a message to many may hold; the backend fills it in for each of them. */
export type Token = '{name}' | '{vibe}'
export const isPersonal = (message: string): boolean => /\{(name|vibe)\}/.test(message)

/** Ways to begin, by their tone. */
export const vibes = [
  {
    label: 'Philosophical',
    group: 'Deep',
    snippets: [
      "I've been thinking about how we connect—genuine conversations, shared curiosity. Would love to hear your perspective sometime.",
      "Life's too short for surface-level chats. I'm drawn to people who like to go deeper. Would love to connect.",
      'Your profile resonated—seems we share a curiosity about the bigger questions. Care to exchange thoughts?',
    ],
  },
  {
    label: 'Playful',
    group: 'Fun',
    snippets: [
      "Hey! Your profile made me smile. Couldn't scroll past without saying hi 😊 What's the best thing that happened to you lately?",
      "I'm calling it: you're the coolest person I've seen today. Prove me wrong (or right) 😄",
      "Okay, spill—what's your secret talent? I promise I'll be impressed (or at least entertained).",
    ],
  },
  {
    label: 'Direct',
    group: 'Honest',
    snippets: [
      "Hi, your profile caught my eye and I'd love to connect. No pressure—just wanted to reach out and say hello.",
      "Hey! I don't believe in wasting time on long intros. I liked what I saw—let's talk?",
      "Quick and honest: your profile stood out. I'd like to get to know you. Interested?",
    ],
  },
] as const
export type Vibe = (typeof vibes)[number]

/** Adds the first of the snippets. Where the message ends with one of them, the next one takes its place. */
export function withNextSnippet(message: string, snippets: readonly string[]): string {
  const at = snippets.findIndex(snippet => message.endsWith(snippet))
  if (at < 0) return (message && `${message}\n\n`) + snippets[0]
  return message.slice(0, -snippets[at]!.length) + snippets[(at + 1) % snippets.length]
}

/** Adds a token, once. */
export function withToken(message: string, token: Token): string {
  if (message.includes(token)) return message
  return message + (message && !message.endsWith(' ') ? ' ' : '') + token
}
