/** Copies the rules of a page's style sheets into its elements, whose own styles are all that is read. */
export function inlineStyles(html: string): string {
  if (!html.includes('<style')) return html
  const page = new DOMParser().parseFromString(html, 'text/html')
  const styles = new Map<HTMLElement, string>()
  for (const { textContent } of page.querySelectorAll('style')) {
    const sheet = new CSSStyleSheet()
    sheet.replaceSync(textContent)
    for (const rule of sheet.cssRules) {
      if (!(rule instanceof CSSStyleRule)) continue
      for (const element of page.querySelectorAll<HTMLElement>(rule.selectorText)) {
        styles.set(element, `${styles.get(element) ?? ''}${rule.style.cssText}`)
      }
    }
  }
  for (const [element, style] of styles) {
    // An element's own declarations come last, so that they win. Browsers would drop those that only Word knows.
    element.setAttribute('style', `${style};${element.getAttribute('style') ?? ''}`)
  }
  return page.documentElement.outerHTML
}
