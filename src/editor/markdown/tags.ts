import { decodeNamedCharacterReference } from 'decode-named-character-reference'

export type Attributes = Record<string, string>

/** An HTML tag as it stands in a note. */
export interface Tag {
  name: string
  attributes: Attributes
  part: 'start' | 'end' | 'whole'
}

const wholeTag =
  /^<(\/?)([a-z][\w:.-]*)((?:\s+[^\s"'=<>/]+(?:\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'=<>`]+))?)*)\s*(\/?)>$/i
const attribute = /([^\s"'=<>/]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'=<>`]+)))?/g
const voidNames = new Set(['br', 'img', 'toc', 'video', 'audio', 'file', 'media_embed', 'app-block'])
const reference = /&(?:#x([\da-f]{1,6})|#(\d{1,7})|(\w{1,31}));/gi

export const decodeReferences = (value: string) =>
  value.replace(reference, (source: string, hex?: string, decimal?: string, name?: string) => {
    if (name) return decodeNamedCharacterReference(name) || source
    const code = hex ? Number.parseInt(hex, 16) : Number(decimal)
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : source
  })

/** The tag that a text is, or undefined when it is anything else. */
export function readTag(source: string): Tag | undefined {
  const [, closes, name, list = '', closed] = wholeTag.exec(source) ?? []
  if (!name) return undefined
  const attributes: Attributes = {}
  for (const [, key = '', double, single, bare] of list.matchAll(attribute)) {
    attributes[key] = decodeReferences(double ?? single ?? bare ?? '')
  }
  return { name, attributes, part: closes ? 'end' : closed ? 'whole' : 'start' }
}

/** Whether the tag stands for a whole element though it may be written like a start. */
export const isVoid = ({ name }: Tag) => voidNames.has(name)

// Text rules run over whole notes and know no attributes: references keep from them what they would change.
const unsafe = /["<>\\\n\r`]|&(?=#?\w+;)/g
const names: Record<string, string> = { '"': 'quot', '<': 'lt', '>': 'gt', '&': 'amp' }
const encode = (value: string) =>
  value.replace(unsafe, (sign) => `&${names[sign] ?? `#x${sign.charCodeAt(0).toString(16).toUpperCase()}`};`)

/** Writes a start tag, or a whole one with " /" at its end. What is undefined or null has no attribute. */
export function writeTag(name: string, attributes: Record<string, unknown>, end: '' | ' /' = ''): string {
  const list = Object.entries(attributes)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => ` ${key}="${encode(typeof value === 'string' ? value : JSON.stringify(value))}"`)
  return `<${name}${list.join('')}${end}>`
}
