import type { SlateEditor } from 'platejs'
import { whenComposed } from '../../../platform/whenComposed.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'
import { type GeneratedImage, generateImage } from '../../../transport/aiRequests.ts'
import { selectedBlocks } from '../../surface/blockSelection.ts'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'
import { isWritingElsewhere } from '../../surface/renderNow.tsx'
import { getEditorAiContext } from '../chat/getEditorAiContext.ts'
import { hideAi } from '../chat/openAi.ts'
import type { AiActionContext } from './AiAction.ts'
import { buildIllustrationPrompt } from './buildIllustrationPrompt.ts'

/** Draws a picture for the selection, or else for the whole note, and shows it behind the selection. */
export async function generateIllustration({ editor, input, bridge }: AiActionContext) {
  const toasts = RootStore.Get(ToastPlugin)
  const insert = bridge?.insertGeneratedImage
  if (!insert) throw new Error(translations.t('image-insert-unavailable'))
  parseWholeNote(editor)
  const { selectedText, documentText } = getEditorAiContext(editor)
  const source = (selectedText || documentText).trim()
  if (!source) {
    toasts.error(translations.t('image-prompt-required'))
    return
  }
  const blocks = new Set(editor.children.map(({ id }) => id))
  const image = await draw(buildIllustrationPrompt(source, input))
  await whenComposed()
  // The note may have been sent meanwhile. The picture does not belong to the next one.
  const isSameNote = editor.children.some(({ id }) => blocks.has(id))
  const [, writing] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  // Above the picture, where it divides a text.
  const caret = isSameNote && writing ? editor.api.pointRef(writing, { affinity: 'backward' }) : undefined
  // Inserted at a selection, it would replace that.
  if (isSameNote) collapseBehindSelection(editor)
  else hideAi(editor, { focus: false })
  const isInserted = isSameNote && insert(image)
  const point = caret?.unref()
  if (isInserted) {
    // An empty line has become the one below the picture, where the caret is already.
    if (point) editor.tf.select(point)
    hideAi(editor, { focus: !isWritingElsewhere(editor) })
    toasts.success(translations.t('image-inserted'))
    // With the editor, the menu is gone that would show a failure.
  } else toasts.error(translations.t('image-insert-unavailable'))
}

async function draw(prompt: string): Promise<GeneratedImage> {
  const image: Partial<GeneratedImage> | null = await generateImage(prompt, { persist: true }).catch(
    (error) => {
      const message = error instanceof Error && error.message
      throw new Error(message || translations.t('image-generation-failed'))
    },
  )
  const { attachmentId, fileName, filePath, mediaType, size } = image ?? {}
  if (!attachmentId || !fileName || !filePath || !mediaType || typeof size !== 'number') {
    throw new Error(translations.t('image-persistence-failed'))
  }
  return { attachmentId, fileName, filePath, mediaType, size }
}

function collapseBehindSelection(editor: SlateEditor) {
  const [, block] = selectedBlocks(editor).at(-1) ?? []
  if (block) editor.tf.select(block, { edge: 'end' })
  else editor.tf.collapse({ edge: 'end' })
}
