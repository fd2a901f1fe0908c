interface OpenList {
  element: HTMLElement
  level: number
  /** The number of its next item. */
  next: number
}

/** Word copies list items as paragraphs, with their bullets and numbers as text. Puts them into lists. */
export function buildWordLists(page: Document) {
  let open: OpenList[] = []
  for (const paragraph of page.querySelectorAll('p')) {
    const item = takeMarker(paragraph)
    if (!item) continue
    // Whatever stands between two items ends the list.
    if (paragraph.previousElementSibling !== open[0]?.element) open = []
    open = open.filter(({ level }) => level <= item.level)
    let list = open.at(-1)
    if (list?.level !== item.level || !continues(list, item)) {
      open = open.filter(({ level }) => level < item.level)
      list = {
        element: page.createElement(item.isNumbered ? 'ol' : 'ul'),
        level: item.level,
        next: item.number ?? 1,
      }
      if (item.isNumbered) list.element.setAttribute('start', String(list.next))
      const outerItem = open.at(-1)?.element.lastElementChild
      if (outerItem) outerItem.append(list.element)
      else paragraph.before(list.element)
      open.push(list)
    }
    const entry = page.createElement('li')
    entry.append(paragraph)
    list.element.append(entry)
    list.next++
  }
}

interface Item {
  level: number
  isNumbered: boolean
  /** Unknown for letters. */
  number?: number | undefined
}

const continues = ({ element, next }: OpenList, { isNumbered, number = next }: Item) =>
  isNumbered ? element.localName === 'ol' && number === next : element.localName === 'ul'

/** Removes the bullet or number from an item of a list, and returns what it says. */
function takeMarker(paragraph: Element): Item | undefined {
  const style = paragraph.getAttribute('style') ?? ''
  const level = /mso-list:[^;]*\blevel(\d+)/i.exec(style)?.[1]
  const marker = Array.from(paragraph.querySelectorAll('[style]')).find((element) =>
    /mso-list:\s*ignore/i.test(element.getAttribute('style') ?? ''),
  )
  if (!level && !marker) return undefined
  const text = marker?.textContent.trim() ?? ''
  marker?.remove()
  const digits = /\d+(?=\D*$)/.exec(text)?.[0]
  return {
    level: Number(level ?? 1),
    // Bullets are single signs. In symbol fonts, some are letters, such as "o" and "v".
    isNumbered: /\p{N}|\p{L}./u.test(text),
    number: digits ? Number(digits) : undefined,
  }
}
