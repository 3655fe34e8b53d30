const image = (id: string) => `/games/poke/img/${id}.jpg`

/** The landscapes; the first one stands when the game begins. */
export const THEMES = [
  { id: 'meadow', label: '🌿 Meadow', image: image('meadow') },
  { id: 'sunset', label: '🌅 Sunset Trees', image: image('sunset') },
  { id: 'hills', label: '⛰️ Rolling Hills', image: image('hills') },
  { id: 'dusk', label: '🌆 Dusk Field', image: image('dusk') },
] as const
