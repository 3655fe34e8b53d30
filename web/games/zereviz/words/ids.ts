/** The places and their signs, the same in every language. Messages between two phones name places by these ids. */
export const emojis = {
  beach: '🏝️',
  casino: '🎰',
  hospital: '🏥',
  airplane: '✈️',
  spacestation: '🚀',
  pirateship: '🏴‍☠️',
  circus: '🎪',
  wedding: '💒',
  school: '🏫',
  restaurant: '🍽️',
  zoo: '🦁',
  bank: '🏦',
  mountain: '⛰️',
  theatre: '🎭',
  submarine: '🚢',
  farm: '🚜',
  graveyard: '⚰️',
  library: '📚',
  office: '💼',
  gym: '💪',
  museum: '🏛️',
  castle: '🏰',
  police: '🚔',
  ski: '⛷️',
  concert: '🎸',
  haunted: '👻',
  carnival: '🎡',
  amazon: '🌴',
} as const
export type PlaceId = keyof typeof emojis

export const questionIds = [
  'q1',
  'q2',
  'q3',
  'q4',
  'q5',
  'q6',
  'q7',
  'q8',
  'q9',
  'q10',
  'q11',
  'q12',
] as const
export type QuestionId = (typeof questionIds)[number]

/** The texts of one language. */
export interface Words<Ui extends string = string> {
  /** Name of the place, then eight people whom one may be there: the same eight in every language. */
  places: Record<PlaceId, [name: string, ...roles: string[]]>
  questions: Record<QuestionId, string>
  ui: Record<Ui, string>
}
