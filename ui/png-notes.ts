const SIGNATURE = [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]
/** Camera notes, words and the time: nothing that is seen. */
const notes = ['eXIf', 'tEXt', 'zTXt', 'iTXt', 'tIME']

/** A PNG without what was noted beside the picture, its pixels untouched. Nothing when it is no PNG, or a broken one. */
export function pngWithoutNotes(bytes: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer>[] | undefined {
  if (SIGNATURE.some((byte, at) => bytes[at] !== byte)) return
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const kept = [bytes.subarray(0, 8)]
  // Each part: its length, its name, what is in it, a checksum.
  for (let at = 8; at + 12 <= bytes.length; ) {
    const name = String.fromCharCode(...bytes.subarray(at + 4, at + 8))
    const end = at + 12 + view.getUint32(at)
    if (end > bytes.length) return
    if (!notes.includes(name)) kept.push(bytes.subarray(at, end))
    if (name === 'IEND') return kept
    at = end
  }
}
