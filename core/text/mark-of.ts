/** A short mark that tells one text from others, and isn't to be read. */
export function markOf(text: string): string {
  let mark = 0xcbf29ce484222325n
  for (let i = 0; i < text.length; i++)
    mark = BigInt.asUintN(64, (mark ^ BigInt(text.charCodeAt(i))) * 0x100000001b3n)
  return mark.toString(36)
}
