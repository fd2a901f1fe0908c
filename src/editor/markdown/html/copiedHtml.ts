const richElement = /<(?:article|main|h[1-6]|figure|table|blockquote)(?=[\s>/])/i

/** Whether copied HTML is a page or a structured part of one, and not just some formatted words. */
export const isRichHtmlPaste = (html: string): boolean => html.length > 1200 || richElement.test(html)

const emoji = /^(?:\p{RGI_Emoji}|\p{Extended_Pictographic}|:[\w+\-]+:)$/v

/** Web mailers and chats draw emoji as pictures in the line, and name those of their own like ":wave:". */
export const isEmojiPicture = (element: Element): boolean =>
  element.localName === 'img' && emoji.test(element.getAttribute('alt') ?? '')

const boxes =
  'div, section, header, footer, nav, aside, address, center, figcaption, details, summary, dl, dt, dd, pre'

/**
 * Whether the framework would paste copied HTML wrongly: formulas twice, tasks without their ticks, lists from 1 that begin
 * later, links without their pictures, pixels that track readers, the addresses of pictures on somebody's disk, emoji as large
 * pictures, and lines as one that are separated by more than paragraphs and lists.
 */
export function isMisread(html: string): boolean {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  if (body.querySelector('math, input[type="checkbox"], ol[start], a img, img[width="1"], img[src^="file:"]'))
    return true
  if ([...body.querySelectorAll('img')].some(isEmojiPicture)) return true
  const all = body.textContent.trim()
  const isPart = ({ textContent }: Element) => textContent.trim() !== '' && textContent.trim() !== all
  return (
    [...body.querySelectorAll(boxes)].some(isPart) ||
    [...body.querySelectorAll('*')].some(
      (element) => isSourceCode(element) && sourceText(element).trim().includes('\n'),
    )
  )
}

const monospace = /mono|consolas|menlo|courier/i

/** Whether an element is a code block. Code editors copy code as boxes with a monospace font. */
export function isSourceCode(element: Element): boolean {
  if (element.tagName.toLowerCase() === 'pre') return true
  if (!(element instanceof HTMLElement)) return false
  const { whiteSpace, fontFamily } = element.style
  return whiteSpace.startsWith('pre') && monospace.test(fontFamily)
}

/** The element with the code alone: beside it, pages show the name of the language, and buttons. */
export function codeIn(block: Element): Element {
  const [code, other] = block.querySelectorAll('code[class*="language-"]')
  return code && !other ? code : block
}

/** Returns the text of code with its line breaks, which many pages store as elements. */
export function sourceText(node: Node): string {
  let text = ''
  for (const child of node.childNodes) {
    const name = child.nodeName.toLowerCase()
    if (name === 'br') text += '\n'
    else if (child.nodeType === Node.TEXT_NODE) text += child.textContent ?? ''
    else if (/^(?:div|p|li|tr)$/.test(name)) {
      text += `${text === '' || text.endsWith('\n') ? '' : '\n'}${sourceText(child)}\n`
    } else text += sourceText(child)
  }
  return text
}
