import { decodeNamedCharacterReference } from 'decode-named-character-reference'

const reference = /&(?:#x([\da-f]{1,6})|#(\d{1,7})|(\w{1,31}));/gi

/** Decodes character references such as "&amp;". */
export const decodeReferences = (value: string) =>
  value.replace(reference, (source: string, hex?: string, decimal?: string, name?: string) => {
    if (name) return decodeNamedCharacterReference(name) || source
    const code = hex ? Number.parseInt(hex, 16) : Number(decimal)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : source
  })
