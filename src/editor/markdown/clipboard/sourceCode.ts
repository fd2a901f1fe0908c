const monospace = /mono|consolas|menlo|courier/i

/** Whether an element shows code as it was typed. Code editors copy theirs as plain boxes of a fixed font. */
export function isSourceCode(element: Element): boolean {
  if (element.tagName.toLowerCase() === 'pre') return true
  const style = element.getAttribute('style') ?? ''
  return /white-space:\s*pre/.test(style) && monospace.test(style)
}

export function languageOf(element: Element): string {
  const code = element.querySelector('code')
  return /\blanguage-([\w-]+)/.exec(code?.className ?? '')?.[1] ?? ''
}

/** The text of code with its line breaks, which many pages write as elements. */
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
