import { formatDay } from '../texts/dates/formatDay.ts'
import { parseDay } from '../texts/dates/parseDay.ts'
import { addressOf, embedShownPictures } from './copiedPictures.ts'

/** By this attribute, notes know a passage of another one: its colours and highlights are its author's. */
export const passageMark = 'data-note-passage'

const parts =
  'ul, ol, table, thead, tbody, tr, code, .code-text, a, strong, em, b, i, u, s, del, mark, sub, sup, span[style]'
const kept = new Set(['alt', 'checked', 'colspan', 'dir', 'href', 'rowspan', 'src', 'start', 'type'])
const blocks = 'p, h1, h2, h3, h4, h5, h6, div, ul, ol, table, pre, blockquote, hr, section'
const controls = 'button, nav, script, style, svg, [aria-hidden="true"], .link-card > small'
const unselectable = `.note-tag, .callout-icon, ${controls}`

/**
 * Puts the selected part of a note on the clipboard. The browser would copy the theme's colours, and pictures within buttons,
 * which no program reads.
 */
function copyPassage(event: ClipboardEvent) {
  const { clipboardData, defaultPrevented, target } = event
  const selection = window.getSelection()
  if (defaultPrevented || !clipboardData || !selection || selection.isCollapsed) return
  // A field has a selection of its own.
  if (target instanceof Element && target.matches('textarea, input:not([type="checkbox"])')) return
  const passages = passagesOf(selection)
  const html = passages.flatMap((passage) => passageHtml(passage) ?? []).join('<br>')
  if (!html) return
  event.preventDefault()
  clipboardData.setData('text/html', html)
  const isDivided = selection.rangeCount > 1
  const select = (ranges: Range[]) => {
    selection.removeAllRanges()
    for (const range of ranges) selection.addRange(range)
  }
  // Tags can't be selected, and would be missing.
  document.body.dataset.copied = ''
  const texts = passages.map((passage) => {
    // All at once, the first word of a passage would stand right behind the last one of the passage before.
    if (isDivided) select([passage])
    return String(selection)
  })
  delete document.body.dataset.copied
  if (isDivided) select(passages)
  // Notes show several blanks in a row as no-break spaces, which a terminal does not take for blanks.
  clipboardData.setData('text/plain', texts.join('\n').replaceAll('\u00A0', ' '))
}

/** Firefox lets people select several passages. It also divides each of them, at tags and whatever else can't be selected. */
function passagesOf(selection: Selection): Range[] {
  const passages: Range[] = []
  for (let index = 0; index < selection.rangeCount; index++) {
    const range = selection.getRangeAt(index)
    const last = passages.at(-1)
    if (last && !hasTextBetween(last, range)) last.setEnd(range.endContainer, range.endOffset)
    else passages.push(range.cloneRange())
  }
  return passages
}

function hasTextBetween(one: Range, next: Range): boolean {
  const gap = document.createRange()
  gap.setStart(one.endContainer, one.endOffset)
  gap.setEnd(next.startContainer, next.startOffset)
  const between = gap.cloneContents()
  for (const element of between.querySelectorAll(unselectable)) element.remove()
  return between.textContent?.trim() !== ''
}

// A selection may begin above the note, such as in the title of a post.
document.addEventListener('copy', copyPassage)

/** Returns nothing if no note is selected. */
function passageHtml(range: Range): string | undefined {
  const passage = document.createElement('div')
  passage.append(range.cloneContents())
  const { commonAncestorContainer: common } = range
  let outer = common instanceof Element ? common : common.parentElement
  if (!outer?.closest('.markdown-body') && !passage.querySelector('.markdown-body')) return undefined
  // Items without their list and cells without their table would be lines of text.
  for (; outer?.matches(parts); outer = outer.parentElement) {
    if (outer.matches('.code-text') && !passage.textContent.includes('\n')) break
    const shell = outer.cloneNode()
    if (shell instanceof Element) shell.append(...passage.childNodes)
    passage.append(shell)
  }
  return finishPassage(passage)
}

/** Returns the HTML of a part of a rendered note for other programs. */
export function finishPassage(passage: HTMLElement): string {
  simplify(passage)
  embedShownPictures(passage)
  // A single line, or a part of one, can be pasted into the middle of another.
  const [only, other] = passage.children
  if (only?.matches('p, h1, h2, h3, h4, h5, h6') && !other && only.textContent === passage.textContent)
    only.replaceWith(...only.childNodes)
  const isInline = !passage.querySelector(blocks)
  const marked = document.createElement(isInline ? 'span' : 'div')
  marked.setAttribute(passageMark, '')
  marked.append(...passage.childNodes)
  return marked.outerHTML
}

function simplify(passage: HTMLElement) {
  for (const picture of passage.querySelectorAll('.markdown-image-wrapper')) {
    const image = picture.querySelector('img')
    const caption = picture.querySelector('.image-caption')
    if (image) {
      image.src = addressOf(image)
      image.alt = caption?.textContent ?? ''
    }
    picture.replaceWith(...(image ? [image] : []))
  }
  // Mails would show a closed fold without its text.
  for (const fold of passage.querySelectorAll<HTMLElement>('details, summary')) {
    const block = document.createElement('div')
    if (fold.dir) block.dir = fold.dir
    block.append(...fold.childNodes)
    fold.replaceWith(block)
  }
  // Nothing else would lead from the text to its footnotes.
  for (const number of passage.querySelectorAll('sup > .footnote')) number.replaceWith(number.textContent)
  for (const source of passage.querySelectorAll('.code-text, .mind-map > svg, .chart')) {
    const block = document.createElement('pre')
    const code = document.createElement('code')
    const language = source.getAttribute('data-language')
    // Notes draw it again, or colour it.
    if (language) code.className = `language-${language}`
    code.append(source.ariaLabel ?? source.textContent)
    block.append(code)
    source.replaceWith(block)
  }
  for (const element of passage.querySelectorAll(controls)) element.remove()
  for (const wrapper of passage.querySelectorAll('.task-text, .note-tag'))
    wrapper.replaceWith(...wrapper.childNodes)
  for (const element of passage.querySelectorAll<HTMLElement>('*')) simplifyElement(element)
}

/** Leaves what the note itself says of an element, without the styles of the page. */
function simplifyElement(element: HTMLElement) {
  if (element.matches('pre > code')) return
  if (element.matches('.formula')) {
    element.toggleAttribute('data-block', element.querySelector('.katex-display') !== null)
    element.textContent = element.getAttribute('aria-label')
    return
  }
  const day = element instanceof HTMLTimeElement ? parseDay(element.dateTime) : undefined
  // It is "Today" only where people read it today.
  if (day) element.textContent = formatDay(day, 'longDay')
  const { color, backgroundColor } = element.style
  const isTag = element.matches('.quenzo-tag')
  for (const { name } of [...element.attributes]) if (!kept.has(name)) element.removeAttribute(name)
  element.toggleAttribute('data-tag', isTag)
  // On a background colour, the page makes the text black or white.
  if (color && !color.startsWith('var(')) element.style.color = color
  if (backgroundColor) element.style.backgroundColor = backgroundColor
  if (element instanceof HTMLInputElement) element.toggleAttribute('checked', element.checked)
}
