declare global {
  interface Window {
    /** Opens a party. It is there as long as the parties screen is; the map's popups call it. */
    __partyMapViewParty?: (partyId: number | string | undefined) => void
  }
}

export {}
