import { useEditorRef } from 'platejs/react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { focusAfter } from '../../surface/renderNow.tsx'
import { EmojiPopover } from '../emoji/EmojiPopover.tsx'
import { countEmoji } from '../emoji/frequentEmoji.ts'
import { runCommand } from './editorCommands.ts'
import { ToolbarButton } from './ToolbarButton.tsx'

/** Inserts an emoji at the caret, or behind what is selected. */
export function EmojiToolbarButton() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  return (
    <EmojiPopover
      control={
        <ToolbarButton aria-label={t('emoji')} tooltip={t('emoji')}>
          <EditorIcon name="emoji" />
        </ToolbarButton>
      }
      onSelect={({ id, native }) => {
        runCommand(editor, () => {
          // It would replace whole blocks.
          editor.tf.collapse({ edge: 'end' })
          editor.tf.insertText(native)
        })
        countEmoji(id)
      }}
      onClose={(panel) => focusAfter(editor, panel)}
    />
  )
}
