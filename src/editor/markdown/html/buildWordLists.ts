interface OpenList {
  element: HTMLElement
  level: number
  /** The number of its next item. */
  next: number
}

/** Word on the web puts each item into a list of its own, whatever its level. */
const onlineItem = '.ListContainerWrapper > * > li'

/** Word copies list items as paragraphs, with their bullets and numbers as text. Puts them into lists. */
export function buildWordLists(page: Document) {
  let open: OpenList[] = []
  for (const element of page.querySelectorAll(`p:not(li *), ${onlineItem}`)) {
    const item = element.localName === 'li' ? onlineItemOf(element) : takeMarker(element)
    if (!item) continue
    const wrapper = element.closest('.ListContainerWrapper')
    const place = wrapper ?? element
    // Whatever stands between two items ends the list.
    if (place.previousElementSibling !== open[0]?.element) open = []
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
      else place.before(list.element)
      open.push(list)
    }
    const entry = element.localName === 'li' ? element : page.createElement('li')
    if (entry !== element) entry.append(element)
    list.element.append(entry)
    if (!wrapper?.querySelector('li')) wrapper?.remove()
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

const onlineItemOf = (element: Element): Item => ({
  level: Number(element.getAttribute('data-aria-level')) || 1,
  isNumbered: element.parentElement?.localName === 'ol',
  number: Number(element.getAttribute('data-aria-posinset')) || undefined,
})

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
