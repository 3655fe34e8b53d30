/** What MP4 and MOV files are made of: four bytes of length, a name of four letters, then words, pictures or more boxes. */
interface Box {
  name: string
  at: number
  /** Of what is in it. */
  start: number
  end: number
}

/** Nothing when there is no whole box before `end`. */
function boxAt(view: DataView, at: number, end: number): Box | undefined {
  if (at + 8 > end) return
  const name = String.fromCharCode(...[4, 5, 6, 7].map(n => view.getUint8(at + n)))
  let start = at + 8
  // Without a length, it reaches to the end.
  let length = view.getUint32(at) || end - at
  if (length === 1) {
    start += 8
    if (start > end) return
    length = view.getUint32(at + 8) * 2 ** 32 + view.getUint32(at + 12)
  }
  if (at + length < start || at + length > end) return
  return { name, at, start, end: at + length }
}

function boxesIn(view: DataView, { start, end }: Pick<Box, 'start' | 'end'>): Box[] {
  const boxes: Box[] = []
  for (let box = boxAt(view, start, end); box; box = boxAt(view, box.end, end)) boxes.push(box)
  return boxes
}

/** Films have a handful of boxes before the one that tells of them. What has more isn't one. */
const MOST_BOXES = 1000

/** Where the box lies that tells of the film, without reading the film. */
async function findMovie(file: File): Promise<Box | undefined> {
  for (let at = 0, n = 0; n < MOST_BOXES; n++) {
    const head = new DataView(await file.slice(at, at + 16).arrayBuffer())
    const box = boxAt(head, 0, file.size - at)
    if (!box) return
    if (box.name === 'moov') return { ...box, at, start: at + box.start, end: at + box.end }
    at += box.end
  }
}

/** The numbers, from 1, of the keys that tell of a place, such as "com.apple.quicktime.location.ISO6709". */
function placeKeys(view: DataView, keys: Box): number[] {
  // Flags and a count come first. The keys are written like boxes.
  return boxesIn(view, { start: keys.start + 8, end: keys.end }).flatMap(({ start, end }, n) => {
    const key = new TextDecoder().decode(new Uint8Array(view.buffer, start, end - start))
    return key.includes('location') ? n + 1 : []
  })
}

/** The values in a list whose items have a key's number for a name. */
function placeValues(view: DataView, list: Box, keys: Set<number>): Box[] {
  return boxesIn(view, list)
    .filter(({ name, at }) => name === '©xyz' || keys.has(view.getUint32(at + 4)))
    .flatMap(item => boxesIn(view, item))
    .filter(({ name }) => name === 'data')
}

/** Blanks the places in what stands beside the film. Tells whether there were any. */
function blankPlaces(bytes: Uint8Array<ArrayBuffer>): boolean {
  const view = new DataView(bytes.buffer)
  let found = false
  // It grows while it is read.
  const holders = [{ name: 'moov', start: 0, end: bytes.length }]
  for (const { name, start, end } of holders) {
    // Four bytes of flags come first in MP4, but not in MOV.
    const hasFlags = name === 'meta' && boxAt(view, start, end)?.name !== 'hdlr'
    const boxes = boxesIn(view, { start: hasFlags ? start + 4 : start, end })
    for (const box of boxes) if (['trak', 'udta', 'meta'].includes(box.name)) holders.push(box)
    for (const place of boxes.filter(box => ['©xyz', 'loci'].includes(box.name))) {
      found = true
      bytes.set(new TextEncoder().encode('free'), place.at + 4)
      bytes.fill(0, place.start, place.end)
    }
    const keys = new Set(boxes.flatMap(box => (box.name === 'keys' ? placeKeys(view, box) : [])))
    for (const value of boxes.flatMap(box => (box.name === 'ilst' ? placeValues(view, box, keys) : []))) {
      found = true
      // The item itself stays, with the type and language of its value: players may refuse a list with an unknown item.
      bytes.fill(0, value.start + 8, value.end)
    }
  }
  return found
}

/**
 * The same video without the place where it was taken. Its length stays, since the file says at which byte each picture
 * lies. What is neither MP4 nor MOV, or broken, stays as it is.
 */
export async function videoWithoutPlace(file: File): Promise<File> {
  const movie = await findMovie(file)
  if (!movie) return file
  const bytes = new Uint8Array(await file.slice(movie.start, movie.end).arrayBuffer())
  if (!blankPlaces(bytes)) return file
  return new File([file.slice(0, movie.start), bytes, file.slice(movie.end)], file.name, { type: file.type })
}
