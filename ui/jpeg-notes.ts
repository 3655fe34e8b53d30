/** Where cameras write beside the picture: comments, and all segments for applications but three that it needs to look right. */
const isNote = (marker: number) =>
  marker === 0xfe || (marker >= 0xe0 && marker <= 0xef && ![0xe0, 0xe2, 0xee].includes(marker))
/** In a picture's data, 0xff comes before these without a new segment. */
const isData = (next: number) => next === 0 || (next >= 0xd0 && next <= 0xd7)

/** The parts of a JPEG that make the picture, without drawing it anew. Nothing when it is no JPEG, or a broken one. */
export function withoutNotes(bytes: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer>[] | undefined {
  if (bytes[0] !== 0xff || bytes[1] !== 0xd8) return
  const kept = [bytes.subarray(0, 2)]
  let at = 2
  while (at + 1 < bytes.length) {
    const marker = bytes[at + 1]!
    if (bytes[at] !== 0xff) return
    // Phones put more behind the end: a second picture or a film, with notes of their own.
    if (marker === 0xd9) return [...kept, bytes.subarray(at, at + 2)]
    let end = at + 2 + bytes[at + 2]! * 256 + bytes[at + 3]!
    if (marker === 0xda) while (end < bytes.length && (bytes[end] !== 0xff || isData(bytes[end + 1]!))) end++
    // Any number of 0xff may stand before a segment.
    if (marker === 0xff) end = at + 1
    else if (!isNote(marker)) kept.push(bytes.subarray(at, end))
    at = end
  }
}
