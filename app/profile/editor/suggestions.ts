/**
 * Offers interests to pick from, leaving out whatever a person already has.
 */
export const MOST_INTERESTS = 15

const suggestions = [
  ...['Travel', 'Music', 'Cooking', 'Fitness', 'Reading', 'Photography', 'Movies', 'Art', 'Gaming', 'Hiking'],
  ...['Yoga', 'Dancing', 'Coffee', 'Wine', 'Pets', 'Beach', 'Camping', 'Fashion', 'Tech', 'Sports'],
  ...['Writing', 'Gardening', 'Meditation', 'Cycling'],
]

/**
 * Compares without regard to case, so a typed 'yoga' also takes the suggestion 'Yoga' off the
 * list.
 */
export const holds = (interests: string[], name: string): boolean =>
  interests.some(interest => interest.toLowerCase() === name.toLowerCase())

/** What somebody hasn't chosen yet. */
export const suggestionsFor = (interests: string[]): string[] =>
  suggestions.filter(name => !holds(interests, name))
