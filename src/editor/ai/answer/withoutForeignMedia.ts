import { type Descendant, ElementApi, NodeApi, type SlateEditor, type TElement, type TNode } from 'platejs'
import { holdsPictures } from '../../../markdown/code/holdsPictures.ts'
import { languageOf } from '../../../markdown/code/languageOf.ts'
import { apiUrl } from '../../../transport/apiOrigin.ts'
import { captionText } from '../../document/captionText.ts'
import type { EditorDocument } from '../../document/document.ts'
import { isBlock } from '../../document/nodeKinds.ts'

/** A `<pre>` can be drawn as a mind map or chart. */
const mediaTag = /<(?:img|video|audio|pre)\b/i

/** What a node loads from elsewhere: an address, or the source of HTML, a mind map or a chart with pictures. */
function foreignMedia(node: TNode): string | undefined {
  if (!ElementApi.isElement(node)) {
    const text = String(node.text)
    return node.html && mediaTag.test(text) ? text : undefined
  }
  if (node.type === 'code_block') {
    const source = node.children.map((line) => NodeApi.string(line)).join('\n')
    return holdsPictures(languageOf(`language-${node.lang}`), source) ? source : undefined
  }
  const address = node.type === 'a' ? undefined : (node.url ?? node.src)
  return typeof address === 'string' && address && !isOwn(address) ? address : undefined
}

const isOwn = (address: string) => /^data:/i.test(address) || apiUrl(address).startsWith(apiUrl('/api/file/'))

/** What a note loads from elsewhere. */
export const knownMedia = (editor: SlateEditor): Set<string> =>
  new Set(Array.from(NodeApi.nodes(editor), ([node]) => foreignMedia(node) ?? ''))

/**
 * Turns media from elsewhere into links, and HTML and drawings with pictures into their source. A foreign text could make the
 * model put the user's words into the address of a picture, and its host would read them as soon as the answer is shown. What
 * the note has already is known there.
 */
export function withoutForeignMedia(
  blocks: EditorDocument,
  known: () => ReadonlySet<string>,
): EditorDocument {
  const convert = (node: Descendant): Descendant => {
    const media = foreignMedia(node)
    const isNew = media !== undefined && !known().has(media)
    if (!ElementApi.isElement(node)) return isNew ? { text: node.text } : node
    if (!isNew) return { ...node, children: node.children.map(convert) }
    return node.type === 'code_block' ? { ...node, lang: undefined } : linkTo(media, node)
  }
  return blocks.map(convert).filter(isBlock)
}

const linkTo = (url: string, { caption }: TElement) => ({
  type: 'p',
  children: [{ type: 'a', url, children: [{ text: captionText(caption) || url }] }],
})
