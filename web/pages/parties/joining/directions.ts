import type { Party } from '#core/records/parties.ts'

const isApple = () => /iPad|iPhone|iPod/.test(navigator.userAgent)

function directionsTo({ latitude, longitude, address }: Party): string {
  const place = `${latitude},${longitude}`
  if (isApple()) return `${__APPLE_MAPS_ORIGIN__}/?${new URLSearchParams({ daddr: place })}`
  const query = { api: '1', destination: place, destination_place_id: address ?? '' }
  return `${__MAPS_ORIGIN__}/maps/dir/?${new URLSearchParams(query)}`
}

/** Only those who may know the address have a way to it: others know the quarter. */
export const hasDirections = ({ latitude, longitude, address }: Party): boolean =>
  !!address && latitude != null && longitude != null

export const getDirections = (party: Party) => window.open(directionsTo(party), '_blank', 'noopener')
