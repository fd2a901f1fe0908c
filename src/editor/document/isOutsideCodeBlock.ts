import type { SlateEditor } from 'platejs'

/** The condition of every input rule: code blocks keep what is typed, such as "# " for a comment. */
export const isOutsideCodeBlock = ({ editor }: { editor: SlateEditor }) =>
  !editor.selection || !editor.api.some({ match: { type: 'code_block' } })
