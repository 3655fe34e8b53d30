/** The answer to a question just asked. Android calls a first refusal a reason to ask again, but not at once. */
export const refusal = (answer: string): string => (answer.startsWith('prompt') ? 'denied' : answer)
