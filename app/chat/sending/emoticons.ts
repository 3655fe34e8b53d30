/** In this order: the first one holds another one. */
const emoticons = [
  ['>:(', '😠'],
  [":'(", '😢'],
  [':D', '😄'],
  [';P', '😜'],
  [';D', '😄'],
  [';)', '😉'],
  [':P', '😛'],
  ['<3', '❤️'],
  [':)', '😊'],
  [':(', '😢'],
] as const

export const withEmoji = (text: string): string =>
  emoticons.reduce((shown, [signs, emoji]) => shown.replaceAll(signs, emoji), text)
