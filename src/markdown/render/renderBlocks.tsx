import { cloneElement, isValidElement, type ReactNode } from 'react'
import { blockTags } from '../../contracts/notes/blockTags.ts'
import { LinkCard } from '../elements/LinkCard.tsx'
import type { RenderNodes } from './elementRenderer.ts'
import { safeLinkUrl } from './safeUrl.ts'

type Props = Record<string, unknown>

/** Wraps inline nodes between blocks in paragraphs: HTML can mix text, images and blocks in one element. */
export function renderBlocks(nodes: Iterable<Node>, render: RenderNodes, props?: Props): ReactNode[] {
  const rendered: ReactNode[] = []
  let inline: Node[] = []
  const endParagraph = () => {
    if (!inline.every(isBlank)) rendered.push(renderParagraph(inline, render, props))
    inline = []
  }
  for (const node of nodes) {
    if (isBlock(node)) {
      endParagraph()
      rendered.push(render([node]))
    } else inline.push(node)
  }
  endParagraph()
  return withKeys(rendered)
}

/** A link alone in its paragraph becomes a card, unless it contains an image. */
function renderParagraph(nodes: Node[], render: RenderNodes, props?: Props): ReactNode {
  const [first, second] = nodes
  if (first instanceof HTMLAnchorElement && !second && !first.querySelector('img')) {
    const href = safeLinkUrl(first.getAttribute('href'))
    const text = render(first.childNodes, { hasTags: false, isInLink: true })
    if (href && first.hasChildNodes()) return <LinkCard href={href} text={text} isBlock />
  }
  return <p {...props}>{render(nodes, { hasTags: true })}</p>
}

/** Uses the index as key: nodes of a rendered text never move. */
export const withKeys = (nodes: ReactNode[]): ReactNode[] =>
  nodes.map((node, index) =>
    // biome-ignore lint/suspicious/noArrayIndexKey: see above
    isValidElement(node) && node.key === null ? cloneElement(node, { key: index }) : node,
  )

const htmlBlocks =
  'p h1 h2 h3 h4 h5 h6 blockquote ul ol dl hr div section details figure table pre center address ' +
  'toggle toggle-content indented-block'

const blocks = new Set<string>([...blockTags, ...htmlBlocks.split(' ')])

const blockParts = new Set('li dt dd summary figcaption caption thead tbody tfoot tr th td'.split(' '))

const isBlock = (node: Node) =>
  node instanceof HTMLElement &&
  (blocks.has(node.localName) || (node.localName === 'formula' && node.hasAttribute('display')))

const isBlank = (node: Node) => node instanceof Comment || (node instanceof Text && !node.data.trim())

/** Whitespace at the edge of any other element separates two words. */
const endsLines = (element: Element | null) =>
  !element || isBlock(element) || blockParts.has(element.localName)

/** They contain no text. */
const tableParts = /^(?:table|thead|tbody|tfoot|tr)$/

/** Whether a text node is only whitespace next to a block, such as the line breaks of the Markdown. */
export const isBetweenBlocks = (text: Text) =>
  isBlank(text) &&
  (tableParts.test(text.parentElement?.localName ?? '') ||
    [text.previousSibling, text.nextSibling].some((sibling) =>
      sibling ? isBlock(sibling) : endsLines(text.parentElement),
    ))
