import type { Nodes, PhrasingContent, RootContent } from 'mdast'
import { gfmToMarkdown } from 'mdast-util-gfm'
import { toMarkdown } from 'mdast-util-to-markdown'
import { type DefaultTreeAdapterTypes, parse } from 'parse5'

type Element = DefaultTreeAdapterTypes.Element
type ChildNode = DefaultTreeAdapterTypes.ChildNode

const isElement = (node: ChildNode): node is Element => 'tagName' in node

const attribute = (element: Element, name: string) =>
  element.attrs.find((other) => other.name === name)?.value.trim() || undefined

/** Parts of a page that are not its content. */
const furniture = new Set([
  ...['script', 'style', 'noscript', 'template', 'iframe', 'svg', 'button', 'form', 'nav', 'aside', 'footer'],
  ...['header', 'dialog', 'select', 'textarea', 'object', 'canvas', 'audio', 'video'],
])

const contentOf = (node: { childNodes: ChildNode[] }) =>
  node.childNodes.filter((child) => !isElement(child) || !furniture.has(child.tagName))

/** All elements inside, in the order of the page. */
function elementsIn({ childNodes }: { childNodes: ChildNode[] }): Element[] {
  const found: Element[] = []
  const waiting = childNodes.toReversed()
  for (let node = waiting.pop(); node; node = waiting.pop()) {
    if (!isElement(node)) continue
    found.push(node)
    for (const child of node.childNodes.toReversed()) waiting.push(child)
  }
  return found
}

function textOf(node: ChildNode): string {
  if ('value' in node) return node.value
  return isElement(node) ? contentOf(node).map(textOf).join('') : ''
}

/** The marked content, or else the element with the most text in paragraphs of its own. */
function findContent(elements: readonly Element[]): Element | undefined {
  const marked = elements.filter(({ tagName }) => tagName === 'article')
  if (marked.length === 1) return marked[0]
  const main = elements.find((other) => other.tagName === 'main' || attribute(other, 'role') === 'main')
  if (main) return main
  const ownText = (element: Element) =>
    contentOf(element)
      .filter((child) => isElement(child) && /^(?:p|pre|blockquote|ul|ol)$/.test(child.tagName))
      .reduce((length, child) => length + textOf(child).trim().length, 0)
  const scored = elements
    .filter(({ tagName }) => !furniture.has(tagName))
    .map((element) => [ownText(element), element] as const)
  const [best] = scored.toSorted(([a], [b]) => b - a)
  return best && best[0] > 0 ? best[1] : elements.find(({ tagName }) => tagName === 'body')
}

interface PageImage {
  url: string
  source: 'metadata' | 'content'
  alt: string | null
  width: number | null
  height: number | null
}

const mostImages = 32

/** Turns elements into Markdown, and collects their pictures. */
class PageReader {
  readonly images: PageImage[] = []
  readonly #address: string

  constructor(address: string) {
    this.#address = address
  }

  /** The full address, if it is one that readers may follow. */
  #resolve(address: string | undefined): string | undefined {
    const url = address && URL.canParse(address, this.#address) ? new URL(address, this.#address) : undefined
    return url && /^https?:$/.test(url.protocol) ? url.href : undefined
  }

  addImage(address: string | undefined, source: PageImage['source'], image?: Element) {
    if (this.images.length === mostImages) return
    const url = this.#resolve(address)
    if (!url?.startsWith('https:') || url.length > 2048 || this.images.some((other) => other.url === url))
      return
    const size = (name: string) => {
      const pixels = Number(image && attribute(image, name))
      return Number.isInteger(pixels) && pixels >= 1 && pixels <= 100_000 ? pixels : null
    }
    const alt = image && attribute(image, 'alt')?.slice(0, 500)
    this.images.push({ url, source, alt: alt ?? null, width: size('width'), height: size('height') })
  }

  inline(nodes: readonly ChildNode[]): PhrasingContent[] {
    return nodes.flatMap((node, index) => {
      // Otherwise the words of two paragraphs in a cell would run together.
      const isApart = index > 0 && nodes.slice(index - 1, index + 1).some(isBlock)
      return isApart ? [{ type: 'text', value: ' ' }, ...this.#phrase(node)] : this.#phrase(node)
    })
  }

  #phrase(node: ChildNode): PhrasingContent[] {
    if ('value' in node) return [{ type: 'text', value: node.value.replace(/\s+/g, ' ') }]
    if (!isElement(node)) return []
    const children = () => this.inline(contentOf(node))
    switch (node.tagName) {
      case 'br':
        return [{ type: 'break' }]
      case 'strong':
      case 'b':
        return [{ type: 'strong', children: children() }]
      case 'em':
      case 'i':
        return [{ type: 'emphasis', children: children() }]
      case 'code':
        return [{ type: 'inlineCode', value: textOf(node) }]
      case 'img': {
        const url = this.#resolve(attribute(node, 'src'))
        this.addImage(url, 'content', node)
        return url ? [{ type: 'image', url, alt: attribute(node, 'alt') }] : []
      }
      case 'a': {
        const url = this.#resolve(attribute(node, 'href'))
        return url ? [{ type: 'link', url, children: children() }] : children()
      }
      default:
        return children()
    }
  }

  blocks(nodes: readonly ChildNode[]): RootContent[] {
    const found: RootContent[] = []
    let loose: ChildNode[] = []
    const endParagraph = () => {
      const children = this.inline(loose)
      if (loose.some((node) => textOf(node).trim() || (isElement(node) && hasPicture(node)))) {
        found.push({ type: 'paragraph', children })
      }
      loose = []
    }
    for (const node of nodes) {
      const block = isElement(node) ? this.#block(node) : undefined
      if (!block) loose.push(node)
      else {
        endParagraph()
        found.push(...block)
      }
    }
    endParagraph()
    return found
  }

  /** Returns undefined for an element that belongs into a line. */
  #block(element: Element): RootContent[] | undefined {
    const { tagName } = element
    const nodes = contentOf(element)
    const level = Number(/^h([1-6])$/.exec(tagName)?.[1])
    if (level)
      return [{ type: 'heading', depth: level as 1 | 2 | 3 | 4 | 5 | 6, children: this.inline(nodes) }]
    if (tagName === 'hr') return [{ type: 'thematicBreak' }]
    if (tagName === 'pre') return [{ type: 'code', value: textOf(element).trimEnd() }]
    if (tagName === 'blockquote') return [{ type: 'blockquote', children: this.blocks(nodes) as never[] }]
    if (tagName === 'ul' || tagName === 'ol') {
      const items = nodes.filter(isElement)
      const children = items.map((item) => ({
        type: 'listItem' as const,
        spread: false,
        children: this.blocks(contentOf(item)) as never[],
      }))
      const start = Number.parseInt(attribute(element, 'start') ?? '', 10) || 1
      return [{ type: 'list', ordered: tagName === 'ol', start, spread: false, children }]
    }
    if (tagName === 'table') return [this.#table(element)]
    return lineElements.has(tagName) ? undefined : this.blocks(nodes)
  }

  #table(table: Element): RootContent {
    const rows = elementsIn(table).filter(({ tagName }) => tagName === 'tr')
    return {
      type: 'table',
      children: rows.map((row) => ({
        type: 'tableRow',
        children: row.childNodes.filter(isElement).map((cell) => ({
          type: 'tableCell',
          children: this.inline(contentOf(cell)),
        })),
      })),
    }
  }
}

const hasPicture = (element: Element) =>
  element.tagName === 'img' || elementsIn(element).some(({ tagName }) => tagName === 'img')

const lineElements = new Set([
  ...['a', 'abbr', 'b', 'bdi', 'bdo', 'br', 'cite', 'code', 'del', 'em', 'font', 'i', 'img', 'ins', 'kbd'],
  ...['label', 'mark', 'q', 's', 'samp', 'small', 'span', 'strong', 'sub', 'sup', 'time', 'u', 'var', 'wbr'],
])

const isBlock = (node: ChildNode) => isElement(node) && !lineElements.has(node.tagName)

/** Reads what a web page says: its content as Markdown, without menus and advertisements. */
export function readPage(html: string, address: string) {
  const elements = elementsIn(parse(html))
  const find = (tagName: string) => elements.find((element) => element.tagName === tagName)
  const meta = (...names: string[]) => {
    for (const name of names) {
      const element = elements.find(
        (other) =>
          other.tagName === 'meta' &&
          [attribute(other, 'property'), attribute(other, 'name')].includes(name) &&
          attribute(other, 'content'),
      )
      if (element) return attribute(element, 'content')
    }
    return undefined
  }
  const limited = (text: string | undefined, most: number) => text?.trim().slice(0, most) || null
  const [title, time, root] = [find('title'), find('time'), find('html')]
  const reader = new PageReader(address)
  reader.addImage(meta('og:image', 'twitter:image'), 'metadata')
  const content = findContent(elements)
  const tree: Nodes = { type: 'root', children: content ? reader.blocks(contentOf(content)) : [] }
  return {
    title: limited(meta('og:title') ?? (title && textOf(title)), 1000) ?? '',
    byline: limited(meta('author', 'article:author'), 1000),
    siteName: limited(meta('og:site_name'), 1000),
    excerpt: limited(meta('og:description', 'description'), 2000),
    lang: limited(root && attribute(root, 'lang'), 64),
    publishedAt: limited(meta('article:published_time') ?? (time && attribute(time, 'datetime')), 128),
    contentMarkdown: toMarkdown(tree, { extensions: [gfmToMarkdown()] }).slice(0, 262_144),
    images: reader.images,
  }
}
