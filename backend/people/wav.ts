const HEADER = 44

/** A sound as a WAV file of one channel: `at` tells its loudness, from -1 to 1, at each second. */
export function wav(seconds: number, rate: number, at: (second: number) => number): Blob {
  const length = seconds * rate
  const file = Buffer.alloc(HEADER + length)
  file.write('RIFF', 0)
  file.writeUInt32LE(HEADER - 8 + length, 4)
  file.write('WAVEfmt ', 8)
  file.writeUInt32LE(16, 16)
  // Plain samples of one byte each.
  file.writeUInt16LE(1, 20)
  file.writeUInt16LE(1, 22)
  file.writeUInt32LE(rate, 24)
  file.writeUInt32LE(rate, 28)
  file.writeUInt16LE(1, 32)
  file.writeUInt16LE(8, 34)
  file.write('data', 36)
  file.writeUInt32LE(length, 40)
  for (let n = 0; n < length; n++) file[HEADER + n] = 128 + 127 * at(n / rate)
  return new Blob([file], { type: 'audio/wav' })
}
