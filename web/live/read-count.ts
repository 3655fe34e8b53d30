/** A number of people or coins as the backend has it, perhaps as text. What can't be read, or lies below 0, is none. */
export const readCount = (given: unknown): number => Math.max(0, Number.parseInt(String(given), 10) || 0)
