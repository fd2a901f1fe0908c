import type { SlateEditor } from 'platejs'

/** The condition of every input rule: in a code block "# " is a comment, and an arrow is an arrow. */
export const outsideCode = ({ editor }: { editor: SlateEditor }) =>
  !editor.selection || !editor.api.some({ match: { type: 'code_block' } })
