interface Shown {
  title: string
  icon: string
  /** What the button to the chat says. */
  chat: string
}

const CHAT = 'Chat with opponent →'
const shown: Record<string, Shown> = {
  win: { title: 'You won!', icon: 'emoji_events', chat: 'You won! Drop the first line →' },
  loss: {
    title: 'You lost',
    icon: 'sentiment_dissatisfied',
    chat: 'You lost — winner picks the topic. Say hi →',
  },
  tie: { title: "It's a tie", icon: 'handshake', chat: CHAT },
  abandoned: { title: 'Game ended', icon: 'sports_esports', chat: CHAT },
  pending: { title: 'Result pending', icon: 'sports_esports', chat: CHAT },
}

/** A backend may know more outcomes than this app. */
export const showOutcome = (outcome: string): Shown =>
  Object.hasOwn(shown, outcome) ? shown[outcome]! : { title: 'Game over', icon: 'sports_esports', chat: CHAT }
