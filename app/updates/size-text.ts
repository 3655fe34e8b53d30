/** "5.0 MB"; nothing for an unknown size. */
export const sizeText = (bytes: number): string => (bytes ? `${(bytes / 1024 / 1024).toFixed(1)} MB` : '')
