import { type Descendant, ElementApi, type SlateEditor } from 'platejs'
import { randomUuid } from '../../../platform/randomUuid.ts'
import type { EditorDocument, Placeholder } from '../../document/document.ts'
import { uploadIntoPlaceholder } from './insertMedia.ts'

/** Inserts blocks, and uploads the pictures that they contain: as data, they would be stored with the text. */
export function insertWithPictures(
  editor: SlateEditor,
  blocks: EditorDocument,
  insert: (blocks: EditorDocument) => void,
) {
  const pictures = new Map<Placeholder, File>()
  insert(blocks.map((block) => withPlaceholders(block, pictures)))
  for (const [placeholder, file] of pictures) void uploadIntoPlaceholder(editor, placeholder, file)
}

function withPlaceholders<Node extends Descendant>(node: Node, pictures: Map<Placeholder, File>): Node {
  if (!ElementApi.isElement(node)) return node
  const file = node.type === 'img' && pictureFile(String(node.url))
  if (!file) return { ...node, children: node.children.map((child) => withPlaceholders(child, pictures)) }
  const own = { type: 'placeholder', placeholderId: randomUuid(), mediaType: 'img' } as const
  pictures.set({ ...own, children: [{ text: '' }] }, file)
  return { ...node, ...own, url: undefined }
}

/** At once, since a note that is sent waits only for uploads that have begun. */
function pictureFile(address: string): File | undefined {
  const [, type = '', ending = '', base64, data = ''] =
    /^data:(image\/([a-z]+)[^;,]*)[^,]*?(;base64)?,(.*)$/s.exec(address) ?? []
  if (!type) return undefined
  try {
    const text = decodeURIComponent(data)
    const content = base64 ? Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0)) : text
    return new File([content], `picture.${ending}`, { type })
  } catch {
    // The text around a broken picture is worth more than the picture.
    return undefined
  }
}
