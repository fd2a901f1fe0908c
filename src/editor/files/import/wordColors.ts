import { childrenOf, propertyOf } from './wordXml.ts'

/**
 * Stores the colours of a text as the name of its highlighter: the reader keeps only that. Returns the reader's rules for
 * these names.
 */
export function keepColors(page: Document): string[] {
  const rules = new Set<string>()
  for (const format of page.getElementsByTagName('w:rPr')) {
    const color = propertyOf(format, 'w:color')
    // Code and keys are grey by themselves.
    const isGrey = /^(?:InlineCode|Key)$/.test(propertyOf(format, 'w:rStyle') ?? '')
    const fill = isGrey ? undefined : childrenOf(format, 'w:shd')[0]?.getAttribute('w:fill')
    const style = [
      ...(isColor(color) ? [`color: #${color};`] : []),
      ...(isColor(fill) ? [`background-color: #${fill};`] : []),
    ].join(' ')
    if (!style) continue
    const [present] = childrenOf(format, 'w:highlight')
    const mark = present ? 'mark > ' : ''
    const name = mark + style
    const highlight = page.createElementNS(format.namespaceURI, 'w:highlight')
    highlight.setAttributeNS(format.namespaceURI, 'w:val', name)
    present?.remove()
    format.append(highlight)
    rules.add(`highlight[color='${name}'] => ${mark}span[style='${style}']`)
  }
  return [...rules]
}

/** Others are "auto". */
const isColor = (value: string | null | undefined) => /^[\dA-F]{6}$/i.test(value ?? '')
