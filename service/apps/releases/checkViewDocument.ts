import { type DefaultTreeAdapterTypes, parse } from 'parse5'

type Node = DefaultTreeAdapterTypes.ChildNode

const overrides = ['content-security-policy', 'refresh']

function bringsPolicy(root: { childNodes: Node[] }): boolean {
  const waiting = [...root.childNodes]
  for (let node = waiting.pop(); node; node = waiting.pop()) {
    if (!('tagName' in node)) continue
    const name = node.attrs.find((attribute) => attribute.name === 'http-equiv')?.value
    if (node.tagName === 'meta' && name && overrides.includes(name.trim().toLowerCase())) return true
    waiting.push(...node.childNodes)
  }
  return false
}

/** Refuses pages that clients would not show. */
export function checkViewDocument(path: string, html: string) {
  if (!/<html[\s/>]/i.test(html)) throw new Error(`The page ${path} has no <html> element`)
  if (bringsPolicy(parse(html, { scriptingEnabled: false }))) {
    throw new Error(`The page ${path} brings a policy or a redirect of its own`)
  }
}
