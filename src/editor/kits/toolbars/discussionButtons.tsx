import { useEditorReadOnly, useEditorRef, usePluginOption } from 'platejs/react'
import { use } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { DiscussionPlugin } from '../../marks/comments/discussionPlugins.ts'
import { SuggestionPlugin } from '../../marks/suggestions/SuggestionPlugin.ts'
import { EditorIcon } from '../../surface/EditorIcon.tsx'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { runCommand } from '../../tools/toolbar/editorCommands.ts'
import { ToolbarButton } from '../../tools/toolbar/ToolbarButton.tsx'
import { setDraft } from '../../writing/commenting/threadOperations.ts'

/** Begins a comment on the selected text, if the note is stored. */
export function CommentToolbarButton() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const canPersist = usePluginOption(DiscussionPlugin, 'canPersist')
  const label = t(canPersist ? 'comment' : 'editor-comment-save-first')
  return (
    <ToolbarButton
      aria-label={label}
      tooltip={label}
      disabled={!canPersist}
      onClick={() => runCommand(editor, setDraft)}
    >
      <EditorIcon name="message" />
    </ToolbarButton>
  )
}

/** Switches suggesting on and off. People who are reading a note can then write in it. */
export function SuggestionToolbarButton() {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const isSuggesting = usePluginOption(SuggestionPlugin, 'isSuggesting')
  const isReadOnly = useEditorReadOnly()
  const host = use(EditorHostContext)
  const label = t(isSuggesting ? 'turn-off-suggesting' : 'suggestion-edits')
  const toggle = () => {
    // What is parsed later would look like an edit.
    parseWholeNote(editor)
    editor.setOption(SuggestionPlugin, 'isSuggesting', !isSuggesting)
    if (isReadOnly && !isSuggesting) host?.onEnterEdit?.()
  }
  return (
    <ToolbarButton aria-label={label} tooltip={label} pressed={isSuggesting} onClick={toggle}>
      <EditorIcon name="suggestion" className={isSuggesting ? 'text-primary-text' : undefined} />
    </ToolbarButton>
  )
}
