import { type Descendant, ElementApi, RangeApi, type RangeRef } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { randomUuid } from '../../../platform/randomUuid.ts'
import type { EditorDocument, Placeholder } from '../../document/document.ts'
import { normalizeBlocks } from '../../document/normalizeBlocks.ts'
import { moveCaretBehind } from '../../surface/caret/moveCaretBehindVoid.ts'
import { returnFocus } from '../../surface/renderNow.tsx'
import { insertBlocks } from '../../writing/blocks/insertBlocks.ts'
import { uploadIntoPlaceholder } from '../../writing/media/insertMedia.ts'

/**
 * Inserts blocks from a file where the caret was when it was chosen. Pictures that it contains are uploaded into placeholders: as data, they would be stored with
 * the text.
 */
export async function insertImported(editor: PlateEditor, blocks: EditorDocument, place?: RangeRef | null) {
  if (blocks.length === 0) throw new Error('The file has no text.')
  const pictures = new Map<Placeholder, string>()
  const prepared = blocks.map((block) => withPlaceholders(block, pictures))
  // Before they are in the text: a note that is sent waits only for uploads that have begun.
  const files = await Promise.all([...pictures.values()].map(pictureFile))
  const at = place?.unref()
  const { selection } = editor
  const hasGoneOn = at && selection && !RangeApi.equals(at, selection)
  const caret = hasGoneOn ? editor.api.rangeRef(selection) : undefined
  // Behind the whole line, on which people may be writing.
  const [, line] = (hasGoneOn && editor.api.block({ at })) || []
  if (at) editor.tf.select(line ? editor.api.end(line) : at)
  const [, table] = editor.api.above({ match: { type: 'table' } }) ?? []
  if (table) moveCaretBehind(editor, table)
  insertBlocks(editor, normalizeBlocks(prepared))
  const written = caret?.unref()
  if (written) editor.tf.select(written)
  // The menu has taken it meanwhile.
  returnFocus(editor)
  for (const [index, placeholder] of [...pictures.keys()].entries()) {
    const file = files[index]
    if (file) void uploadIntoPlaceholder(editor, placeholder, file)
  }
}

async function pictureFile(address: string): Promise<File> {
  const picture = await (await fetch(address)).blob()
  return new File([picture], `picture.${picture.type.replace(/^image\/|\+.*$/g, '')}`, { type: picture.type })
}

function withPlaceholders<Node extends Descendant>(node: Node, pictures: Map<Placeholder, string>): Node {
  if (!ElementApi.isElement(node)) return node
  const { url } = node
  if (node.type !== 'img' || typeof url !== 'string' || !url.startsWith('data:')) {
    return { ...node, children: node.children.map((child) => withPlaceholders(child, pictures)) }
  }
  const own = { type: 'placeholder', placeholderId: randomUuid(), mediaType: 'img' } as const
  const placeholder = { ...node, ...own, url: undefined }
  pictures.set({ ...own, children: [{ text: '' }] }, url)
  return placeholder
}
