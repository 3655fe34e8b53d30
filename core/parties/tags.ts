/** Tags that parties are searched by. The server gets the labels themselves. */
export const SEARCH_VIBES = [
  'Cocktail',
  'Rave',
  'Dinner',
  'Yacht',
  'Lounge',
  'Secret',
  'Rooftop',
  'Beach',
  'House Party',
  'Pool',
  'Gala',
  'Underground',
  'Art Show',
  'Networking',
  'After Party',
] as const

export const SEARCH_GENRES = [
  'House',
  'Techno',
  'Hip Hop',
  'Jazz',
  'Live Band',
  'R&B',
  'Pop',
  'Indie',
  'Afrobeats',
  'Classical',
] as const
