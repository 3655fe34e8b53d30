/** The kinds of a stream that the site offers, in their order. */
export const formats = [
  { value: 'solo', icon: 'person', label: 'Solo', line: 'Just you', summary: 'Solo stream' },
  { value: 'multi', icon: 'groups', label: 'Multi', line: 'Up to 4', summary: 'Multi-guest stream' },
  { value: 'audio', icon: 'headphones', label: 'Audio room', line: 'Voice only', summary: 'Audio room' },
] as const
