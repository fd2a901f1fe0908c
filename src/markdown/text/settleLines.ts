import { arabicWords } from '../../texts/ownDirection.ts'

const date = String.raw`\p{Nd}{1,2}[./-]\p{Nd}{1,2}[./-]\p{Nd}{4}`

/** The bracket before an area code, as in "(011) 234-5678". */
const bracket = String.raw`\((?=[+\p{Nd}]{1,5}\))`

/** A telephone number: nine digits or more behind a "+" or "0". Dates with a time are read from the right. */
const phoneNumber = new RegExp(
  String.raw`((?<![\p{L}\p{Nd}]|\p{Nd}[./-])(?!${date})(?:${bracket})?(?:\+\p{Nd}|[0٠۰])(?:[ ()/.–-]{0,2}\p{Nd}){8,})`,
  'u',
)

/**
 * Marks what browsers would jumble in a block with Arabic or Hebrew words: lines that begin with a Latin name, and behind such
 * words telephone numbers, as 5678-234-011, and addresses.
 */
export function settleLines(block: Element) {
  for (const line of [block, ...block.querySelectorAll('p, li, th, td')]) {
    const words = arabicWords(lineText(line))
    if (words) line.setAttribute('data-arabic', words)
  }
  for (const link of block.querySelectorAll('a')) {
    const text = link.textContent ?? ''
    if (text && link.getAttribute('href')?.endsWith(text)) link.replaceChildren(fromLeft(text))
  }
  const texts = document.createTreeWalker(block, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (texts.nextNode()) {
    const { currentNode } = texts
    if (currentNode instanceof Text && phoneNumber.test(currentNode.data)) found.push(currentNode)
  }
  for (const text of found) {
    if (text.parentElement?.closest('code, formula, bdi')) continue
    // Every second part is a number.
    text.replaceWith(
      ...text.data.split(phoneNumber).map((part, index) => (index % 2 ? fromLeft(part) : part)),
    )
  }
}

/** What stands in the line itself, without the lines below it. */
const lineText = (line: Element) =>
  line.querySelector(':scope > :is(p, li, tr, tbody)')
    ? ''
    : Array.from(line.childNodes, (node) => (/^[UO]L$/.test(node.nodeName) ? '' : node.textContent)).join('')

function fromLeft(text: string): Element {
  const element = document.createElement('bdi')
  element.dir = 'ltr'
  element.textContent = text
  return element
}
