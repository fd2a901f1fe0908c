/**
 * Word processors copy a footnote as two links to each other: the number in the text, and the one before the note. Marks both
 * with the same new number.
 */
export function findFootnotes(page: Document) {
  const links = [...page.querySelectorAll('a[href^="#"]')]
  const byName = new Map(links.map((link) => [`#${link.getAttribute('name') || link.id}`, link]))
  const targetOf = (link: Element) => byName.get(link.getAttribute('href') ?? '')
  let number = 0
  for (const link of links) {
    // The one before a note that is marked already.
    if (!link.isConnected) continue
    const back = targetOf(link)
    const line = back?.closest('p, li')
    const isFirst = back && link.compareDocumentPosition(back) & Node.DOCUMENT_POSITION_FOLLOWING
    if (!line || !isFirst || targetOf(back) !== link || line.contains(link)) continue
    number++
    const box = line.parentElement
    const note = box?.localName === 'div' && !box.contains(link) ? box : line
    for (const part of [link, note]) part.setAttribute('data-footnote', String(number))
    back.remove()
    // The rule between the text and its notes.
    if (!note.parentElement?.contains(link)) note.parentElement?.querySelector(':scope > hr')?.remove()
  }
}
