// Each returns where the Markdown construct that starts at `from` ends, or undefined if it is plain text. They give up
// as early as possible: a hostile text of unclosed constructs would take minutes.

/** An HTML tag or autolink, from its "<" on. */
export function endOfElement(text: string, from: number): number | undefined {
  let quote: string | undefined
  for (let at = from + 1; at < text.length; at++) {
    const sign = text[at]
    if (quote) {
      if (sign === quote) quote = undefined
    } else if (sign === '"' || sign === "'") quote = sign
    else if (sign === '<') return undefined
    else if (sign === '>') return at + 1
  }
  return undefined
}

/** The target of a link, from its "(" on: an address and perhaps a title. */
export function endOfTarget(text: string, from: number): number | undefined {
  const address = afterBlanks(text, from + 1)
  const addressEnd = text[address] === '<' ? endOfElement(text, address) : endOfAddress(text, address)
  if (addressEnd === undefined) return undefined
  const title = afterBlanks(text, addressEnd)
  const titleEnd = title > addressEnd ? endOfTitle(text, title) : title
  const end = titleEnd === undefined ? undefined : afterBlanks(text, titleEnd)
  return end !== undefined && text[end] === ')' ? end + 1 : undefined
}

function afterBlanks(text: string, from: number): number {
  let at = from
  while (/\s/.test(text[at] ?? '')) at++
  return at
}

const deepestBrackets = 32

function endOfAddress(text: string, from: number): number | undefined {
  let depth = 0
  for (let at = from; at <= text.length; at++) {
    const sign = text[at] ?? ' '
    if (/\s/.test(sign) || (sign === ')' && depth === 0)) return depth === 0 ? at : undefined
    if (sign === '\\') at++
    else if (sign === ')') depth--
    else if (sign === '(' && ++depth > deepestBrackets) return undefined
  }
  return undefined
}

function endOfTitle(text: string, from: number): number | undefined {
  const begin = text[from] ?? ''
  if (!`"'(`.includes(begin)) return from
  const end = begin === '(' ? ')' : begin
  for (let at = from + 1; at < text.length; at++) {
    if (text[at] === '\\') at++
    else if (text[at] === end) return at + 1
    else if (text[at] === begin) return undefined
  }
  return undefined
}
