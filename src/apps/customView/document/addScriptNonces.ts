import { endOfTag } from './endOfTag.ts'

const hasNonce = (tag: string) => /[\s/]nonce(?=[\s=/>])/i.test(tag.replace(/"[^"]*"|'[^']*'/g, ''))

/** Adds the nonce to all scripts, so that the document's policy allows them. */
export function addScriptNonces(html: string, nonce: string): string {
  // These elements contain raw text: `<script` in a title, for example, is no tag.
  const startTag = /<(script|style|textarea|title)\b/gi
  let result = ''
  let copied = 0
  for (let match = startTag.exec(html); match; match = startTag.exec(html)) {
    const [opening, name = ''] = match
    const contentFrom = endOfTag(html, startTag.lastIndex)
    if (contentFrom === undefined) break
    const endTag = new RegExp(`</${name}\\s*>`, 'gi')
    endTag.lastIndex = contentFrom
    if (!endTag.test(html)) break
    if (name.toLowerCase() === 'script' && !hasNonce(html.slice(match.index, contentFrom))) {
      const behindName = match.index + opening.length
      result += `${html.slice(copied, behindName)} nonce="${nonce}"`
      copied = behindName
    }
    startTag.lastIndex = endTag.lastIndex
  }
  return result + html.slice(copied)
}
