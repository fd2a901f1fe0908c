import { parseTree } from '../read/parseTree.ts'

const isPart = { http: /[\da-z\uFFFC]$/i, other: /[^\s(]$/ }
const goesOn = /^[.,:!?]*[^\s.,:!?]/

/** Whether a text alone, with what stands beside it, is read as a link to an address. */
export function isReadAsLink(
  text: string,
  url: string,
  { before, after }: { before: string; after: string },
): boolean {
  if (![text, `mailto:${text}`, `http://${text}`].includes(url) || goesOn.test(after)) return false
  if ((/^https?:/i.test(text) ? isPart.http : isPart.other).test(before)) return false
  const [paragraph, other] = parseTree(text).children
  const link = paragraph?.type === 'paragraph' ? paragraph.children[0] : undefined
  if (other || link?.type !== 'link' || link.url !== url) return false
  const [content] = link.children
  return content?.type === 'text' && content.value === text
}
