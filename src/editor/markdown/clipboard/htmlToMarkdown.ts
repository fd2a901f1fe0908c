import { collapseSpaces, escapeText, normalizeBlankLines } from './cleanText.ts'
import { isSourceCode, languageOf, sourceText } from './sourceCode.ts'

const unreadable = 'script, style, template, noscript'
const skipped = /^(?:button|canvas|form|input|script|style|svg|template)$/
const sections =
  /^(?:article|aside|div|figure|figcaption|footer|header|main|nav|p|section|address|dl|dt|dd|details|summary)$/
const marks: Record<string, string> = {
  strong: '**',
  b: '**',
  em: '_',
  i: '_',
  del: '~~',
  s: '~~',
  strike: '~~',
}

const isElement = (node: Node): node is Element => node.nodeType === Node.ELEMENT_NODE
const nameOf = (node: Element) => node.tagName.toLowerCase()
const isList = (node: Element) => /^[uo]l$/.test(nameOf(node))

const contentOf = (node: Node) => Array.from(node.childNodes, nodeToMarkdown).join('')
const lineOf = (node: Node) => collapseSpaces(contentOf(node))
const block = (text: string) => `\n\n${text}\n\n`
const indented = (text: string, width: number) => text.replace(/\n(?=.)/g, `\n${' '.repeat(width)}`)

/** Puts signs around a text, its outer blanks left outside: there they part it from the words beside it. */
function between(text: string, wrap: (line: string) => string): string {
  const [start] = /^ */.exec(text) ?? []
  const [end] = / *$/.exec(text) ?? []
  const line = collapseSpaces(text)
  return line ? `${start && ' '}${wrap(line)}${end && ' '}` : wrap(line)
}

function linkToMarkdown(link: Element): string {
  const href = link.getAttribute('href') ?? ''
  const content = contentOf(link)
  const isAddress = !content.trim() || content.trim() === escapeText(href)
  return between(isAddress ? href : content, (label) =>
    isAddress || !href ? label : `[${label}](${/[\s<>]/.test(href) ? `<${href}>` : href})`,
  )
}

function codeBlockToMarkdown(code: Element): string {
  const text = sourceText(code).replace(/\n+$/, '')
  const fence = text.includes('```') ? '````' : '```'
  return `${fence}${languageOf(code)}\n${text}\n${fence}`
}

/** The Markdown of a piece of a page. */
export function nodeToMarkdown(node: Node): string {
  if (node.nodeType === Node.TEXT_NODE) return escapeText(node.textContent ?? '')
  if (!isElement(node)) return ''
  const name = nameOf(node)
  if (skipped.test(name) || node.getAttribute('aria-hidden') === 'true') return ''
  if (isSourceCode(node)) return block(codeBlockToMarkdown(node))
  const mark = marks[name]
  if (mark) return between(contentOf(node), (line) => `${mark}${line}${mark}`)
  if (/^h[1-6]$/.test(name)) return block(`${'#'.repeat(Number(name[1]))} ${lineOf(node)}`)
  if (sections.test(name)) return block(contentOf(node))
  switch (name) {
    case 'br':
      return '\n'
    case 'hr':
      return block('---')
    case 'ul':
    case 'ol':
      return `\n${listToMarkdown(node)}\n\n`
    case 'table':
      return block(tableToMarkdown(node))
    case 'blockquote':
      return block(normalizeBlankLines(contentOf(node)).replace(/^/gm, '> '))
    case 'code':
      return between(node.textContent ?? '', (line) => `\`${line.replaceAll('`', '\\`')}\``)
    case 'img': {
      const source = node.getAttribute('src') ?? node.getAttribute('data-src')
      return source === null ? '' : block(`![${escapeText(node.getAttribute('alt') ?? '')}](${source})`)
    }
    case 'a':
      return linkToMarkdown(node)
    default:
      return contentOf(node)
  }
}

/** Items stand as far in as the text of the one above them, or they would form a list of their own. */
export function listToMarkdown(list: Element): string {
  const isOrdered = nameOf(list) === 'ol'
  const items: string[] = []
  let width = 2
  for (const child of list.children) {
    if (nameOf(child) === 'li') {
      const mark = isOrdered ? `${items.length + 1}. ` : '- '
      width = mark.length
      items.push(mark + indented(itemToMarkdown(child), width))
    } else if (isList(child) && items.length > 0) {
      // Many programs put a nested list beside the item that it belongs to.
      items.push(`${items.pop()}\n${' '.repeat(width)}${indented(listToMarkdown(child), width)}`)
    }
  }
  return items.join('\n')
}

function itemToMarkdown(item: Element): string {
  const own = item.cloneNode(true)
  if (!isElement(own)) return ''
  for (const list of own.querySelectorAll('ul, ol')) list.remove()
  const hasBlocks = Array.from(own.querySelectorAll('*')).some(isSourceCode)
  const text = hasBlocks ? normalizeBlankLines(contentOf(own)) : lineOf(own)
  const nested = Array.from(item.children).filter(isList).map(listToMarkdown)
  return [text, ...nested.filter((list) => list)].join('\n')
}

export function tableToMarkdown(table: Element): string {
  const rows = Array.from(table.querySelectorAll(':scope > tr, :scope > thead > tr, :scope > tbody > tr'))
    .map((row) => Array.from(row.children).filter((cell) => /^t[hd]$/.test(nameOf(cell))))
    .filter((cells) => cells.length > 0)
  const width = Math.max(0, ...rows.map((cells) => cells.length))
  const [head, ...body] = rows.map((cells) =>
    Array.from({ length: width }, (_, column) => {
      const cell = cells[column]
      return cell ? lineOf(cell).replace(/(?<!\\)\|/g, '\\|') : ''
    }),
  )
  if (!head) return ''
  return [head, head.map(() => '---'), ...body].map((cells) => `| ${cells.join(' | ')} |`).join('\n')
}

/** The Markdown of a copied page, or "" where there is nothing to read. */
export function htmlToMarkdown(html: string): string {
  if (!html.trim() || typeof DOMParser === 'undefined') return ''
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const element of body.querySelectorAll(unreadable)) element.remove()
  return normalizeBlankLines(contentOf(body))
}
