import { decodeReferences } from '../../contracts/notes/decodeReferences.ts'

export type Attributes = Record<string, string>

export interface HtmlTag {
  name: string
  attributes: Attributes
  kind: 'start' | 'end' | 'selfClosing'
}

const wholeTag =
  /^<(\/?)([a-z][\w:.-]*)((?:\s+[^\s"'=<>/]+(?:\s*=\s*(?:"[^"]*"|'[^']*'|[^\s"'=<>`]+))?)*)\s*(\/?)>$/i
const attribute = /([^\s"'=<>/]+)(?:\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'=<>`]+)))?/g

/** Returns undefined if the text is anything else than one tag. */
export function parseHtmlTag(source: string): HtmlTag | undefined {
  const [, closes, name, list = '', closed] = wholeTag.exec(source) ?? []
  if (!name) return undefined
  const attributes: Attributes = {}
  for (const [, key = '', double, single, bare] of list.matchAll(attribute)) {
    attributes[key] = decodeReferences(double ?? single ?? bare ?? '')
  }
  return { name, attributes, kind: closes ? 'end' : closed ? 'selfClosing' : 'start' }
}

const voidNames = new Set(['br', 'img', 'toc', 'video', 'audio', 'file', 'media_embed', 'app-block'])

/** Whether the element has no content, so that its start tag needs no end tag. */
export const isVoid = ({ name }: HtmlTag) => voidNames.has(name)

/** Returns a start tag, or a self-closing one with " /" as its end. Undefined and null attributes are left out. */
export function serializeHtmlTag(
  name: string,
  attributes: Record<string, unknown>,
  end: '' | ' /' = '',
): string {
  const list = Object.entries(attributes)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => ` ${key}="${encode(typeof value === 'string' ? value : JSON.stringify(value))}"`)
  return `<${name}${list.join('')}${end}>`
}

// Also escapes what the replacements that run over the whole note would change inside an attribute.
const unsafe = /["<>\\\n\r`]|&(?=#?\w+;)/g
const names: Record<string, string> = { '"': 'quot', '<': 'lt', '>': 'gt', '&': 'amp' }
const encode = (value: string) =>
  value.replace(unsafe, (char) => `&${names[char] ?? `#x${char.charCodeAt(0).toString(16).toUpperCase()}`};`)
