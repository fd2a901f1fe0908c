import { type Descendant, ElementApi, NodeApi, type SlateEditor } from 'platejs'
import { safeMediaUrl } from '../../../markdown/render/safeUrl.ts'
import { randomUuid } from '../../../platform/randomUuid.ts'
import type { EditorDocument, Media, Placeholder } from '../../document/document.ts'
import { changeMedia, reportFailedUpload, uploadIntoPlaceholder } from './insertMedia.ts'
import { sendAfter, uploadIntoText } from './mediaUploads.ts'

/** Inserts blocks, and uploads the pictures that they contain: as data, they would be stored with the text. */
export function insertWithPictures(
  editor: SlateEditor,
  blocks: EditorDocument,
  insert: (blocks: EditorDocument) => void,
) {
  const pictures = new Map<Placeholder, File>()
  insert(blocks.map((block) => withPlaceholders(block, pictures)))
  for (const [placeholder, file] of pictures) void uploadIntoPlaceholder(editor, placeholder, file)
  const nodes = blocks.flatMap((block) => [...NodeApi.nodes(block)])
  const shared = nodes.flatMap(([node]) => (isShared(node) ? node.url : []))
  for (const address of new Set(shared)) sendAfter(editor, takeOver(editor, address))
}

/** Of a shared page with many pictures, not all are copied as data. */
const isShared = (node: object): node is Media =>
  'url' in node &&
  'type' in node &&
  node.type === 'img' &&
  /^\/api\/file\/.*[?&]share=/.test(String(node.url))

/** The address of a shared picture ends with the share, and would let the readers of this note into it. */
async function takeOver(editor: SlateEditor, address: string) {
  const file = await download(address).catch((error) =>
    console.error('A shared picture stays where it is:', error),
  )
  if (!file) return
  const isCopy = (node: object) => isShared(node) && node.url === address
  await uploadIntoText(editor, file, {
    place: address,
    onStored: ({ uploadPromise }) => changeMedia(editor, isCopy, { url: uploadPromise.value ?? address }),
  }).catch(reportFailedUpload)
}

async function download(address: string) {
  // A copied page may name any address, also one that signs its reader in as somebody else.
  const url = safeMediaUrl(address)
  if (!url) return undefined
  const response = await fetch(url, { credentials: 'include', signal: AbortSignal.timeout(60_000) })
  if (!response.ok) throw new Error(`The service answered ${response.status}`)
  const content = await response.blob()
  const [name = ''] = /[^/]+(?=\?)/.exec(address) ?? []
  return new File([content], name, { type: content.type })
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
