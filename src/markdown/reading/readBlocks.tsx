import type { ReactNode } from 'react'
import { LinkCard } from '../elements/LinkCard.tsx'
import { keyed } from './keyed.ts'
import type { Read } from './Reading.ts'
import { linkAddress } from './safeAddress.ts'

const blocks = new Set(
  (
    'p h1 h2 h3 h4 h5 h6 blockquote ul ol dl hr div section details figure table pre center address callout ' +
    'column_group column toc video audio file media_embed app-block excalidraw toggle'
  ).split(' '),
)

const blockParts = new Set('li dt dd summary figcaption caption thead tbody tfoot tr th td'.split(' '))

const isBlock = (node: Node) =>
  node instanceof HTMLElement &&
  (blocks.has(node.localName) || (node.localName === 'formula' && node.hasAttribute('display')))

const isBlank = (node: Node) => node instanceof Comment || (node instanceof Text && !node.data.trim())

/** At the edge of any other element, a blank parts two words. */
const endsLines = (element: Element | null) =>
  !element || isBlock(element) || blockParts.has(element.localName)

/** Whether a text only parts two blocks, as the line ends of Markdown do. */
export const isBetweenBlocks = (text: Text) =>
  isBlank(text) &&
  [text.previousSibling, text.nextSibling].some((beside) =>
    beside ? isBlock(beside) : endsLines(text.parentElement),
  )

type Properties = Record<string, unknown>

/** A link alone stands out as a card, unless it is there for the sake of its picture. */
function readParagraph(nodes: Node[], read: Read, properties?: Properties): ReactNode {
  const [first, second] = nodes
  if (first instanceof HTMLAnchorElement && !second && !first.querySelector('img')) {
    const href = linkAddress(first.getAttribute('href'))
    const [text] = first.childNodes
    if (href && text) return <LinkCard href={href} text={text instanceof Text ? text.data : href} isBlock />
  }
  return <p {...properties}>{read(nodes, { hasTags: true })}</p>
}

/** Reads what stands between blocks as paragraphs: HTML may hold text, pictures and blocks side by side. */
export function readBlocks(nodes: Iterable<Node>, read: Read, properties?: Properties): ReactNode[] {
  const shown: ReactNode[] = []
  let text: Node[] = []
  const endParagraph = () => {
    if (!text.every(isBlank)) shown.push(readParagraph(text, read, properties))
    text = []
  }
  for (const node of nodes) {
    if (isBlock(node)) {
      endParagraph()
      shown.push(read([node]))
    } else text.push(node)
  }
  endParagraph()
  return keyed(shown)
}
