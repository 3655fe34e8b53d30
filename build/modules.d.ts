/**
 * Tells TypeScript the signatures of two font packages; nothing here runs.
 */
declare module 'fontverter' {
  export function convert(font: Uint8Array, to: 'sfnt' | 'woff2'): Promise<Buffer>
}
declare module 'subset-font' {
  export default function subsetFont(
    font: Uint8Array,
    text: string,
    options: Record<string, unknown>,
  ): Promise<Buffer>
}
