/** Letters of 3 × 5 squares, as far as a game's name needs them. */
const LETTERS: Record<string, string> = {
  A: '010 101 111 101 101',
  C: '111 100 100 100 111',
  D: '110 101 101 101 110',
  E: '111 100 110 100 111',
  I: '111 010 010 010 111',
  O: '111 101 101 101 111',
  P: '111 101 111 100 100',
  R: '110 101 110 101 101',
  T: '111 010 010 010 010',
  U: '101 101 101 101 111',
  V: '101 101 101 101 010',
  Z: '111 001 010 100 111',
}

export interface LetterCell {
  /** In squares from the top left; a letter is 4 wide with its gap, a line 6 high. */
  x: number
  y: number
  /** Row within the letter, 0 to 4. */
  row: number
}

/** The squares of a title that is built from a game's pieces: `letterCells('DUVOVE', 'DODIVO')`. */
export const letterCells = (...lines: string[]): LetterCell[] =>
  lines.flatMap((line, l) =>
    [...line].flatMap((letter, n) =>
      (LETTERS[letter] ?? '')
        .split(' ')
        .flatMap((squares, row) =>
          [...squares].flatMap((on, column) =>
            on === '1' ? [{ x: n * 4 + column, y: l * 6 + row, row }] : [],
          ),
        ),
    ),
  )
