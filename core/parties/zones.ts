/** Where most parties are. */
const ZONES = [
  { value: 'America/New_York', label: 'Eastern (ET)' },
  { value: 'America/Chicago', label: 'Central (CT)' },
  { value: 'America/Denver', label: 'Mountain (MT)' },
  { value: 'America/Phoenix', label: 'Arizona — no DST (MST)' },
  { value: 'America/Los_Angeles', label: 'Pacific (PT)' },
  { value: 'America/Anchorage', label: 'Alaska (AKT)' },
  { value: 'Pacific/Honolulu', label: 'Hawaii (HST)' },
]

/** This device's own zone. */
export const zoneHere = (otherwise = 'America/New_York'): string =>
  Intl.DateTimeFormat().resolvedOptions().timeZone || otherwise

/** "Europe/Berlin (GMT+1)", as far as the platform knows the zone. */
function nameOf(zone: string): string {
  try {
    const parts = new Intl.DateTimeFormat('en-US', {
      timeZone: zone,
      timeZoneName: 'shortOffset',
    }).formatToParts()
    return `${zone} (${parts.find(({ type }) => type === 'timeZoneName')!.value})`
  } catch {
    return zone
  }
}

/** The zones to choose from, with the party's own first when it isn't among them. */
export const zonesWith = (zone: string) =>
  ZONES.some(({ value }) => value === zone) ? ZONES : [{ value: zone, label: nameOf(zone) }, ...ZONES]
