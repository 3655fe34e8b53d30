/** What a host can say about a party. The server gets the labels themselves. */
export const PARTY_TAGS = [
  'Cocktail',
  'Rooftop',
  'Chill',
  'Dance',
  'Singles',
  'Networking',
  'Game Night',
  'BBQ',
  'Brunch',
  'Karaoke',
  'Live Music',
  'Theme',
] as const
export const MOST_TAGS = 5
