import { crc32, deflateRawSync } from 'node:zlib'

/** 1 January 1980, so that the same files always make the same archive. */
const DATE = 0x21
const UTF8 = 0x800
const DEFLATED = 8
const VERSION = 20

/** Packs files into a ZIP archive, in the order given. */
export function zip(files: { name: string; data: Buffer }[]): Buffer {
  const parts: Buffer[] = []
  const directory: Buffer[] = []
  let at = 0
  const add = (...more: Buffer[]) => {
    parts.push(...more)
    at += more.reduce((sum, { length }) => sum + length, 0)
  }

  for (const file of files) {
    const name = Buffer.from(file.name)
    const packed = deflateRawSync(file.data, { level: 9 })
    // What a file's own header and its entry in the directory have in common.
    const facts = Buffer.alloc(26)
    facts.writeUInt16LE(VERSION, 0)
    facts.writeUInt16LE(UTF8, 2)
    facts.writeUInt16LE(DEFLATED, 4)
    facts.writeUInt16LE(DATE, 8)
    facts.writeUInt32LE(crc32(file.data), 10)
    facts.writeUInt32LE(packed.length, 14)
    facts.writeUInt32LE(file.data.length, 18)
    facts.writeUInt16LE(name.length, 22)

    const rest = Buffer.alloc(14)
    rest.writeUInt32LE(at, 10)
    directory.push(Buffer.from('PK\x01\x02'), Buffer.from([VERSION, 0]), facts, rest, name)
    add(Buffer.from('PK\x03\x04'), facts, name, packed)
  }

  const entries = Buffer.concat(directory)
  const end = Buffer.alloc(18)
  end.writeUInt16LE(files.length, 4)
  end.writeUInt16LE(files.length, 6)
  end.writeUInt32LE(entries.length, 8)
  end.writeUInt32LE(at, 12)
  return Buffer.concat([...parts, entries, Buffer.from('PK\x05\x06'), end])
}
