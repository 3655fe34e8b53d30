const RATE = 8000
const HEADER = 44

/** Somebody humming for so many seconds, as a WAV file. */
export function voiceNote(seconds: number): Blob {
  const length = seconds * RATE
  const file = Buffer.alloc(HEADER + length)
  file.write('RIFF', 0)
  file.writeUInt32LE(HEADER - 8 + length, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  // Plain samples, one channel of one byte each.
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(RATE, 24)
  file.writeUInt32LE(RATE, 28)
  file.writeUInt16LE(1, 32)
  file.writeUInt16LE(8, 34)
  file.write('data', 36)
  file.writeUInt32LE(length, 40)
  const notes = [196, 220, 247, 294, 247, 220, 196]
  let turn = 0
  for (let n = 0; n < length; n++) {
    const second = n / RATE
    turn += (2 * Math.PI * notes[Math.floor(second * 2) % notes.length]!) / RATE
    const loud = Math.sin(Math.PI * ((second * 2) % 1)) * (0.5 + 0.4 * Math.sin(second * 1.7))
    file[HEADER + n] = 128 + 60 * loud * (Math.sin(turn) + 0.3 * Math.sin(2 * turn))
  }
  return new Blob([file], { type: 'audio/wav' })
}
