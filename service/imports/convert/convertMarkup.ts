import { escapeFigures } from '../../../src/contracts/notes/escapeFigures.ts'
import { keepIndents } from '../../../src/contracts/notes/keepIndents.ts'
import { rewriteHashtags } from '../../../src/contracts/tags/hashtags/noteHashtags.ts'
import { convertCallouts } from './callouts.ts'
import { applyEdits, type Edit } from './edits.ts'
import { escapeText } from './escapeText.ts'
import { markdownTokens } from './markdownTokens.ts'

/** The new location of a link's target. */
export interface Place {
  address: string
  isPicture: boolean
}

export interface Links {
  /** Resolves a path relative to the note. */
  byPath: (path: string) => Place | undefined
  /** Resolves a file name. */
  byName: (name: string) => Place | undefined
}

/** Characters. Longer texts are not converted, because parsing them could take minutes. */
const longestParsed = 1_000_000

const destinations = new Set(['resourceDestination', 'definitionDestination'])
const html = new Set(['htmlFlow', 'htmlText'])
/** Tokens whose content is not parsed as markup. */
const opaque = new Set([
  ...['codeFenced', 'codeIndented', 'codeText', 'mathFlow', 'mathText', 'autolink', 'literalAutolink'],
  ...['resource', 'definition', ...html],
])

function decodePath(address: string): string {
  const path = address.replace(/^<|>$/g, '').replace(/\\([!-/:-@[-`{-~])/g, '$1')
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

const isElsewhere = (path: string) => /^(?:[a-z][a-z\d+.-]*:|\/\/|#)/i.test(path)

function findPlace(address: string, { byPath, byName }: Links): Place | undefined {
  if (isElsewhere(address.replace(/^</, ''))) return undefined
  // Some programs write the path from the top folder, or only the name of a file in any folder.
  const find = (path: string) => byPath(path) ?? (path.includes('/') ? byPath(`/${path}`) : byName(path))
  const path = decodePath(address)
  // A "#" can be part of the file name, or start a fragment.
  return find(path) ?? find(path.replace(/[#?].*$/s, ''))
}

const htmlAddress = /(\s(?:src|href|poster)\s*=\s*)(?:"([^"]*)"|'([^']*)')/gi

function withHtmlLinks(source: string, links: Links): string {
  return source.replace(htmlAddress, (whole, name: string, double?: string, single?: string) => {
    const address = (double ?? single ?? '').replaceAll('&amp;', '&')
    const place = findPlace(address, links)
    return place ? `${name}"${place.address}"` : whole
  })
}

const escapeAttribute = (text: string) => text.replace(/[&"<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** Converts `[[note#heading|text]]` and `![[file.png|300]]`. Returns undefined if the target is not in the archive. */
function wikiLink(embedded: boolean, inside: string, { byName }: Links): string | undefined {
  const [target = '', ...rest] = inside.replaceAll('\\|', '|').split('|')
  const name = target.trim()
  const place = byName(name) ?? byName(name.replace(/#.*$/s, ''))
  if (!place) return undefined
  const text = rest.join('|').trim()
  if (embedded && place.isPicture) {
    const [, caption, width] = /^(?:(.*)\|)?(\d+)(?:x\d+)?$/.exec(text) ?? []
    return width
      ? `<img src="${place.address}" alt="${escapeAttribute(caption || name)}" width="${width}" />`
      : `![${escapeText(text || name)}](${place.address})`
  }
  return `[${escapeText(text || name)}](${place.address})`
}

function inlineEdits(text: string, links: Links, keepsLines: boolean): Edit[] {
  const tokens = markdownTokens(text)
  const edits: Edit[] = []
  const parts: string[] = []
  let done = 0
  let paragraphEnd = 0
  for (const { type, from, to } of tokens) {
    if (type === 'paragraph') paragraphEnd = to
    const isInWords = from >= done && from < paragraphEnd
    const isKept = /(?:^|[^\\])\\$| {2}$/.test(text.slice(Math.max(0, from - 2), from))
    if (keepsLines && type === 'lineEnding' && isInWords && !isKept) {
      edits.push({ from, to: from, text: '  ' })
    }
    if (destinations.has(type)) {
      const place = findPlace(text.slice(from, to), links)
      if (place) edits.push({ from, to, text: place.address })
    }
    // Behind a caption, some programs write the size of the picture.
    const [, caption = '', size] =
      (type === 'image' && /^(!\[[^\]\n]*?)(\|\d+(?:x\d+)?)\]/.exec(text.slice(from, to))) || []
    if (size) edits.push({ from: from + caption.length, to: from + caption.length + size.length, text: '' })
    if (html.has(type)) {
      const source = text.slice(from, to)
      const linked = withHtmlLinks(source, links)
      if (linked !== source) edits.push({ from, to, text: linked })
    }
    if (opaque.has(type) && from >= done) {
      parts.push(text.slice(done, from), '\0'.repeat(to - from))
      done = to
    }
  }
  const plain = parts.join('') + text.slice(done)

  for (const { 0: source, 1: mark, 2: inside = '', index } of plain.matchAll(/(!?)\[\[([^[\]\n\0]+)\]\]/g)) {
    const link = wikiLink(mark === '!', inside, links)
    if (link) edits.push({ from: index, to: index + source.length, text: link })
  }
  for (const { 0: source, index } of plain.matchAll(/(?<!=)==(?=[^\s=])[^=\n]*[^\s=]==(?!=)/g)) {
    const end = index + source.length
    edits.push({ from: index, to: index + 2, text: '<mark>' }, { from: end - 2, to: end, text: '</mark>' })
  }
  return edits
}

/** A "#" also precedes numbers and colours: "see #42", "the border is #ff8800". */
const isNoTag = (path: string) =>
  /^\d+$/.test(path) ||
  (/^(?:[\da-f]{3,4}|[\da-f]{6}|[\da-f]{8})$/i.test(path) && (/\d/.test(path) || /^(.)\1+$/.test(path)))

/** Converts another program's Markdown. `keepsLines` if that program shows each line of a paragraph as one. */
export function convertMarkup(text: string, links: Links, keepsLines = false, isPlainText = false): string {
  if (text.length > longestParsed) return text
  const called = convertCallouts(isPlainText ? keepIndents(escapeFigures(text)) : text)
  const linked = applyEdits(called, inlineEdits(called, links, keepsLines))
  return rewriteHashtags(linked, (path, written) => (isNoTag(path) ? `\\${written}` : written))
}
