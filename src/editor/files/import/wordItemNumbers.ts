import { childrenOf, propertyOf } from './wordXml.ts'

const prefix = 'listItem'

/**
 * Bookmarks each numbered paragraph of a Word document with its number. The reader leaves numbers out, so that a list which
 * continues behind a picture would begin with 1 again.
 */
export function bookmarkItemNumbers(page: Document, numbering: Document) {
  const nextNumber = createCounter(numbering)
  for (const paragraph of page.getElementsByTagName('w:p')) {
    const properties = childrenOf(paragraph, 'w:pPr')[0]
    const number = nextNumber(childrenOf(properties, 'w:numPr')[0])
    if (number === undefined) continue
    const bookmark = page.createElementNS(paragraph.namespaceURI, 'w:bookmarkStart')
    bookmark.setAttributeNS(paragraph.namespaceURI, 'w:name', `${prefix}${number}`)
    properties?.after(bookmark)
  }
}

/** Gives the lists of the converted page these numbers. Items that count anew become a list of their own. */
export function numberLists(page: ParentNode) {
  for (const bookmark of page.querySelectorAll(`a[id^=${prefix}]`)) {
    const number = Number(bookmark.id.slice(prefix.length))
    const item = bookmark.closest('li')
    let list = item?.parentElement
    bookmark.remove()
    if (!item || !(list instanceof HTMLOListElement)) continue
    const items = [...list.children]
    const index = items.indexOf(item)
    if (number === list.start + index) continue
    if (index > 0) {
      const rest = document.createElement('ol')
      rest.append(...items.slice(index))
      list.after(rest)
      list = rest
    }
    list.setAttribute('start', String(number))
  }
}

/** Counts as Word does: lists with one definition share their numbers, and deeper levels begin anew below each item. */
function createCounter(numbering: Document) {
  const byId = (name: string) =>
    new Map([...numbering.getElementsByTagName(name)].map((one) => [one.getAttribute(`${name}Id`), one]))
  const [lists, definitions] = [byId('w:num'), byId('w:abstractNum')]
  const counts = new Map<Element, number[]>()
  const begun = new Set<string>()

  return (item: Element | undefined): number | undefined => {
    const level = propertyOf(item, 'w:ilvl') ?? '0'
    const list = lists.get(propertyOf(item, 'w:numId') ?? null)
    const definition = definitions.get(propertyOf(list, 'w:abstractNumId') ?? null)
    const isLevel = (one: Element) => one.getAttribute('w:ilvl') === level
    const kind = childrenOf(definition, 'w:lvl').find(isLevel)
    if (!list || !definition || !kind || propertyOf(kind, 'w:numFmt') === 'bullet') return undefined

    const restart = propertyOf(childrenOf(list, 'w:lvlOverride').find(isLevel), 'w:startOverride')
    const first = Number(restart ?? propertyOf(kind, 'w:start') ?? 1)
    const numbers = (counts.get(definition) ?? []).slice(0, Number(level) + 1)
    const key = `${list.getAttribute('w:numId')} ${level}`
    const before = restart !== undefined && !begun.has(key) ? undefined : numbers[Number(level)]
    const number = before === undefined ? first : before + 1
    begun.add(key)
    numbers[Number(level)] = number
    counts.set(definition, numbers)
    return number
  }
}
