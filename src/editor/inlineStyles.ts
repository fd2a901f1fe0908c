/** Writes the rules of a page's style sheets into its elements: whoever reads a pasted element sees its own style alone. */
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
  // An element's own declarations come last, and so they hold.
  for (const [element, style] of styles) element.style.cssText = style + element.style.cssText
  return page.documentElement.outerHTML
}
