/** One "@", no white space, and a dot somewhere inside of what follows. */
export const isEmailAddress = (text: string): boolean => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)
