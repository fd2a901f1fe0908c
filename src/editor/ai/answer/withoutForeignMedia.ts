import { type Descendant, ElementApi, NodeApi, type SlateEditor, type TElement } from 'platejs'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { captionText } from '../../document/captionText.ts'
import type { EditorDocument } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'

const addressOf = ({ url, src, type }: TElement): string | undefined => {
  const address = type === 'a' ? undefined : (url ?? src)
  return typeof address === 'string' && address ? address : undefined
}

/** The addresses of all pictures, films and other files in a note. */
export const mediaAddresses = (editor: SlateEditor): Set<string> =>
  new Set(Array.from(NodeApi.elements(editor), ([element]) => addressOf(element) ?? ''))

/**
 * Turns media from elsewhere into links. A foreign text could make the model put the user's words into the address of a
 * picture, and its host would read them as soon as the answer is shown. What the note has already is known there.
 */
export function withoutForeignMedia(
  blocks: EditorDocument,
  known: () => ReadonlySet<string>,
): EditorDocument {
  const convert = (node: Descendant): Descendant => {
    // As plain text, it loads nothing.
    if (!ElementApi.isElement(node)) return node.html && mediaTag.test(node.text) ? { text: node.text } : node
    const address = addressOf(node)
    if (address && !/^data:/i.test(address) && !isOwn(address) && !known().has(address)) {
      return {
        type: 'p',
        children: [{ type: 'a', url: address, children: [{ text: captionText(node.caption) || address }] }],
      }
    }
    return { ...node, children: node.children.map(convert) }
  }
  return blocks.map(convert).filter(isBlock)
}

const mediaTag = /<(?:img|video|audio)\b/i

const isOwn = (address: string) => apiUrl(address).startsWith(apiUrl('/api/file/'))
