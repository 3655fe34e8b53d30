/** What a card shows where a picture would be; each place of the grid has its own. */
const grounds = [
  'linear-gradient(160deg, #d9116a, #5b1547 60%, #24101c)',
  'linear-gradient(160deg, #4b3bb3, #2b2862 55%, #14112f)',
  'linear-gradient(160deg, #e0704f, #8f2f5a 55%, #2c1020)',
  'linear-gradient(160deg, #a03c9c, #55215f 55%, #1c0d22)',
]
export const groundAt = (index: number): string => grounds[((index % 4) + 4) % 4]!
