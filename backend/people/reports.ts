import type { ReportType } from '#core/records/reports.ts'

/** What people write when they report somebody. */
export const complaints: Record<ReportType, string[]> = {
  Scam: [
    'After four days I was asked for gift cards for a daughter’s birthday. When I said no, the tone changed at once.',
    'Wants everybody to put money into the same trading app. My friend got the same messages, word for word.',
    'Asked me to lend money for a flight to come and see me. I looked the photo up, it is from a catalogue.',
    'Sent me a link to “verify” myself that wanted my card number.',
  ],
  Catfish: [
    'On the video call it was a completely different person, who hung up when I asked.',
    'These are my cousin’s photos. My cousin is not on here and is quite upset.',
    'Every time we plan a call the camera is “broken”. Five times now.',
  ],
  Harassment: [
    'Writes every hour although I said I am not interested. 23 messages since yesterday.',
    'Made comments about my body that I did not ask for, and would not stop.',
    'Called me names when I cancelled because my kid was ill.',
    'Found out where I work and wrote about “dropping by”. I do not want that.',
  ],
  FakePhotos: [
    'The photos are at least fifteen years old. You hear that when you meet, not before.',
    'Third picture is a film actor, I am fairly sure.',
    'All photos look generated, the hands are wrong in two of them.',
  ],
  NoShow: [
    'I waited an hour at the café. No message, and now I am blocked.',
    'Second time that nobody came, to a place that I did not even choose.',
    'Confirmed at six, gone at seven. It cost me a babysitter.',
  ],
  Other: [
    'Very nice, but the profile says single and I know the other half of that marriage.',
    'Sells tickets here. Every message is about the tickets.',
    'The profile is an advertisement for a yoga studio. The reply comes from a machine.',
  ],
}

/** What administrators noted when they decided. */
export const verdicts: Record<'dismissed' | 'action_taken', (string | null)[]> = {
  dismissed: [null, 'A quarrel, no rule was broken.', 'Photos compared with the identity check: it is them.'],
  action_taken: ['Warned in writing.', 'Same text sent to eleven people.', null],
}

/** Messages that the moderation stopped at, by what it took them for. Some of them wrongly. */
export const stoppedAt: Record<string, { source: 'regex' | 'llm'; lines: string[] }> = {
  phone_sharing: {
    source: 'regex',
    lines: [
      'Just text me at 555 0100, I am faster there',
      'My number is on the flyer of the choir, 555-0142, come and sing',
    ],
  },
  financial_scam: {
    source: 'llm',
    lines: [
      'My uncle doubled his savings in a month, I can show you how with only 200 to begin',
      'Could you buy me two gift cards? I pay you back on Friday, promise',
      'I invest most of my weekends in this garden and get three tomatoes',
    ],
  },
  social_media_redirect: {
    source: 'regex',
    lines: [
      'Look me up on Instagram, I never check this',
      'The cat has more followers on Instagram than I do',
    ],
  },
  platform_evasion: {
    source: 'llm',
    lines: [
      'They read everything here, let us go on where they can’t',
      'Write it with spaces then it goes through',
    ],
  },
  fake_identity: {
    source: 'llm',
    lines: [
      'I am a general, at the moment on a ship without cameras',
      'That wasn’t me in the video, that was my manager',
    ],
  },
  explicit: {
    source: 'llm',
    lines: [
      'Send me a photo without the towel',
      'The recipe says to undress the salad. I laughed for an hour',
    ],
  },
  harassment: {
    source: 'llm',
    lines: ['You think you are too good for an answer? Look at yourself', 'Answer me. Answer me. Answer me.'],
  },
  threats: {
    source: 'llm',
    lines: ['You will be sorry that you cancelled', 'If you beat me at chess again I will eat the board'],
  },
}
