/** Degrees. */
export type Place = [latitude: number, longitude: number]

/** Somebody, or something, that stands on a map. What it looks like is drawn once it comes into sight. */
export interface MapPin {
  at: Place
  /** Pixels: as wide as high, with its middle on the place. */
  size: number
  /** For screen readers. */
  name: string
  face(): HTMLElement
  /** Made when it opens: by a press, or by Enter alone where a press does something else. */
  popup?(): HTMLElement
  /** Pixels between the place and the popup above it. */
  above?: number
  /** What a press does, once every popup is closed. */
  onPress?(): void
}

export interface MapOptions {
  centre: Place
  zoom: number
  /** The closest that the tiles come. */
  maxZoom: number
  /** Who made the tiles, as markup. */
  credit: string
  /** Pins that would lie on each other come as one, with their number. */
  clustered?: boolean
  /** What stands for so many pins, where they aren't people. */
  cluster?(count: number): Pick<MapPin, 'size' | 'name' | 'face'>
  /** Of the whole map, for screen readers. */
  name: string
  /** Somebody chooses a place: by a press on the ground, or by Enter for the map's middle. */
  onChoose?(at: Place): void
}

export interface SiteMap {
  /** The element that it was made in. */
  readonly place: HTMLElement
  /** Replaces whoever was shown. */
  showPeople(pins: readonly MapPin[]): void
  /** The viewer's own pin: above the others and never among them. */
  showOwn(pin: MapPin | null): void
  /** Moves so that all of these places are seen, `margin` pixels from the edge. */
  fit(places: readonly Place[], closest: number, margin?: number): void
  moveTo(at: Place, zoom: number, animate?: boolean): void
  /** Puts a button into the lower right corner, or into another one. */
  addButton(button: HTMLElement, corner?: 'bottomright' | 'bottomleft'): void
  /** For when its element has come into sight or has changed its size. */
  measure(): void
  closePopup(): void
  remove(): void
}

declare global {
  interface Window {
    /** The map library, with its clusters once they are there. */
    L: typeof import('leaflet')
    /** Comes with the first map that is opened: see `web/map/load.ts`. */
    MapWidget?: { create(place: HTMLElement, options: MapOptions): SiteMap }
  }
}
