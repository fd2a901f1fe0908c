import { toggleList } from '@platejs/list'
import type { SlateEditor } from 'platejs'
import { listProperties } from '../../document/blockKinds.ts'
import { isInTable } from '../../document/isInTable.ts'

/** Turns the selected blocks into items of a list, or back. Table cells between them can't store items. */
export function toggleListItems(editor: SlateEditor, listStyleType: 'disc' | 'decimal' | 'todo') {
  if (isInTable(editor)) return
  editor.tf.withoutNormalizing(() => {
    const done = [...editor.api.blocks({ match: { checked: true } })]
    // All tasks of a list change together, though they are no siblings for its numbers.
    toggleList(editor, { listStyleType }, { query: () => true })
    // The framework opens all tasks again when a line between them becomes one.
    for (const [, at] of done) editor.tf.setNodes({ checked: true }, { at, match: { checked: false } })
    for (const [, table] of editor.api.blocks({ match: { type: 'table' } })) {
      editor.tf.unsetNodes(listProperties, { at: table, match: ({ type }) => type === 'p', mode: 'all' })
    }
  })
}
