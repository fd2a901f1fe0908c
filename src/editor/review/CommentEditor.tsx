import { Plate, PlateContent, type PlateEditor, usePlateEditor } from 'platejs/react'
import type { ComponentProps, DependencyList, KeyboardEvent } from 'react'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { emptyBody, readBody } from '../marks/comments/commentBody.ts'
import type { CommentBody } from '../marks/comments/Discussion.ts'
import { BasicMarksKit } from '../writing/markKits.ts'

interface CommentEditorOptions {
  id?: string
  value?: CommentBody
}

/** A small editor for the text of a comment. Another dependency creates a new one. */
export const useCommentEditor = (
  { id = 'comment', value = emptyBody() }: CommentEditorOptions,
  deps: DependencyList = [],
) => usePlateEditor({ id, plugins: BasicMarksKit, value }, deps)

export const bodyOf = (editor: PlateEditor): CommentBody => readBody(editor.children, '')

interface CommentFieldProps extends Omit<ComponentProps<typeof PlateContent>, 'onSubmit'> {
  editor: PlateEditor
  onTextChange?: () => void
  /** Called for Enter. With Shift it breaks the line. */
  onSubmit: () => void
  onCancel?: () => void
}

export function CommentField({ editor, onTextChange, onSubmit, onCancel, ...content }: CommentFieldProps) {
  const handleKeyDown = (event: KeyboardEvent) => {
    // Enter may pick a word of an input method.
    if (isForInputMethod(event.nativeEvent)) return
    if (event.key === 'Escape' && onCancel) onCancel()
    else if (event.key !== 'Enter') return
    else if (event.shiftKey) editor.tf.insertText('\n')
    else onSubmit()
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    <Plate editor={editor} onValueChange={onTextChange}>
      <PlateContent {...content} className="comment-field" onKeyDown={handleKeyDown} />
    </Plate>
  )
}
