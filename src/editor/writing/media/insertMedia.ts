import { type Descendant, ElementApi, NodeApi, type Path, PathApi, type SlateEditor } from 'platejs'
import { uploadErrorMessage } from '../../../attachments/uploads/uploadErrorMessage.ts'
import { randomUuid } from '../../../platform/randomUuid.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { formatFileSize } from '../../../texts/formatFileSize.ts'
import { translations } from '../../../texts/translations.ts'
import type { Placeholder } from '../../document/document.ts'
import { widthOfNew } from '../../markdown/normalizeEditorValue.ts'
import { holdInToggle } from '../blocks/heldBlocks.ts'
import { findRefusal, type MediaType, mediaTypeOf, type Refusal } from './mediaLimits.ts'
import { isUploading, uploadFor } from './mediaUploads.ts'

/**
 * Inserts a placeholder for each file at a path, and uploads them. If the text can't have one of them, `attach` gets them all, or
 * people are told why.
 */
export function insertMedia(
  editor: SlateEditor,
  files: readonly File[],
  at: Path,
  attach?: (files: readonly File[]) => void,
) {
  const refusal = findRefusal(files)
  if (refusal && attach) return attach(files)
  if (refusal) return RootStore.Get(ToastPlugin).error(refusalText(refusal))
  let path = at
  for (const file of files) {
    const placeholder = newPlaceholder(mediaTypeOf(file))
    editor.tf.withNewBatch(() => {
      editor.tf.insertNodes(placeholder, { at: path })
      holdInToggle(editor, path, 1)
    })
    void uploadIntoPlaceholder(editor, placeholder, file)
    path = PathApi.next(path)
  }
}

const newPlaceholder = (mediaType: MediaType): Placeholder => ({
  type: 'placeholder',
  placeholderId: randomUuid(),
  mediaType,
  children: [{ text: '' }],
})

function refusalText(refusal: Refusal): string {
  const { t } = translations
  if (refusal.code === 'TOO_LARGE')
    return t('files-too-large', { names: refusal.name, limit: formatFileSize(refusal.limit) })
  const { max, category } = refusal
  return category ? t(`too-many-files-${category}`, { max }) : t('too-many-files', { max })
}

/** Uploads a file, which takes the place of the placeholder. After a failure, the placeholder can be used again. */
export async function uploadIntoPlaceholder(
  editor: SlateEditor,
  { placeholderId, mediaType }: Placeholder,
  file: File,
) {
  if (isUploading(placeholderId)) return
  const isPlaceholder = (node: object) =>
    'type' in node &&
    node.type === 'placeholder' &&
    'placeholderId' in node &&
    node.placeholderId === placeholderId
  await uploadFor(editor, placeholderId, file, (stored) =>
    changeMedia(editor, isPlaceholder, {
      type: mediaType,
      url: stored.uploadPromise.value ?? '',
      name: mediaType === 'file' ? stored.name : '',
      isUpload: true,
      ...widthOfNew(mediaType),
      ...(mediaType === 'img' && shownSize(placeholderId)),
      mediaType: undefined,
    }),
  ).catch(reportFailedUpload)
}

export function reportFailedUpload(error: unknown) {
  console.error('Failed to upload into the text:', error)
  RootStore.Get(ToastPlugin).error(uploadErrorMessage(error))
}

/** The size of the preview, so that the text does not move when the picture takes its place. */
function shownSize(placeholderId: string) {
  const preview = document.querySelector<HTMLElement>(`[data-placeholder-id="${placeholderId}"] img`)
  return preview && { initialWidth: preview.offsetWidth, initialHeight: preview.offsetHeight }
}

/**
 * Turns a placeholder, or a picture from elsewhere, and its copies into the uploaded file. That is no step of its own: undo
 * removes the file, and redo brings back the file and not what stood there before.
 */
export function changeMedia(
  editor: SlateEditor,
  match: (node: object) => boolean,
  media: Record<string, unknown>,
) {
  editor.tf.withoutSaving(() => editor.tf.setNodes(media, { at: [], voids: true, mode: 'all', match }))
  const change = (node: Descendant): Descendant => {
    if (!ElementApi.isElement(node)) return node
    return match(node) ? { ...node, ...media } : { ...node, children: node.children.map(change) }
  }
  const { undos, redos } = editor.history
  for (const { operations } of [...undos, ...redos]) {
    for (const [index, operation] of operations.entries()) {
      const isChanged =
        (operation.type === 'insert_node' || operation.type === 'remove_node') &&
        [...NodeApi.nodes(operation.node)].some(([node]) => match(node))
      if (isChanged) operations[index] = { ...operation, node: change(operation.node) }
    }
  }
}
