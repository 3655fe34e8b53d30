/**
 * A text of somebody else's without the invisible marks that turn around what stands after it: a name could make an
 * age of 61 read 16.
 */
export const plain = (text: string): string => text.replace(/[\u202A-\u202E\u2066-\u2069]/g, '')
