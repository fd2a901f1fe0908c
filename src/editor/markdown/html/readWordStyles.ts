/** Word copies titles and quotations as paragraphs, which only their style names. */
export function readWordStyles(page: Document) {
  for (const paragraph of page.querySelectorAll('p[class^="MsoTitle"]')) {
    const title = page.createElement('h1')
    title.append(...paragraph.childNodes)
    paragraph.replaceWith(title)
  }
  for (const paragraph of page.querySelectorAll('p[class^="MsoQuote"], p[class^="MsoIntenseQuote"]')) {
    const before = paragraph.previousElementSibling
    const quote = before?.localName === 'blockquote' ? before : page.createElement('blockquote')
    if (quote !== before) paragraph.before(quote)
    quote.append(paragraph)
  }
}
