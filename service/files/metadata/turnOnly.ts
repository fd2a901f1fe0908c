const orientation = 0x112

/** Returns how a photo is turned, 0 if nothing says so. */
function readTurn(exif: Buffer): number {
  const bytes = new DataView(exif.buffer, exif.byteOffset, exif.length)
  const isLittle = exif.toString('latin1', 0, 2) === 'II'
  const list = bytes.getUint32(4, isLittle)
  const end = list + 2 + bytes.getUint16(list, isLittle) * 12
  for (let entry = list + 2; entry < end; entry += 12) {
    if (bytes.getUint16(entry, isLittle) === orientation) return bytes.getUint16(entry + 8, isLittle)
  }
  return 0
}

/** Exif data with nothing but the turn of the photo. Undefined for one that stands upright, or if the data is damaged. */
export function turnOnly(exif: Buffer): Buffer | undefined {
  try {
    const turn = readTurn(exif)
    if (turn < 2 || turn > 8) return undefined
    // A list of one entry: its tag, its type, how many numbers it has, and the number.
    return Buffer.from(
      `4d4d002a 00000008 0001 0112 0003 00000001 000${turn}0000 00000000`.replaceAll(' ', ''),
      'hex',
    )
  } catch {
    return undefined
  }
}
