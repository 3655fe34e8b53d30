/** What the clocks of a zone show at a moment: `2025-03-08T21:00:00`. Throws for a zone that the platform doesn't know. */
export const wallClock = (at: number, zone: string): string =>
  // Swedes write dates the way we need them.
  new Date(at).toLocaleString('sv-SE', { timeZone: zone }).replace(' ', 'T')
