declare global {
  interface Window {
    /** Opens a party. It is there as long as the parties screen is; the map's popups call it. */
    __partyMapViewParty?: (partyId: number | string | undefined) => void
    /** The site's parties page, for the buttons in its map's popups. */
    partyMapApp?: { viewPartyDetails(partyId: number): Promise<void> }
  }
}

export {}
