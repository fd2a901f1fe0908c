import { setColumns } from '@platejs/layout'
import { type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { indentAt } from '../../document/enclosingToggles.ts'
import { plainText } from '../../document/plainText.ts'
import { runsOf } from '../../surface/keyboard/toggleBlocks.ts'
import { newColumns, newDrawing } from './newBlocks.ts'

/** Replaces adjacent lines by one diagram with their text as its source. */
export function toDrawing(editor: SlateEditor, lines: Path[]) {
  for (const run of runsOf(lines).reverse()) {
    const [first] = run
    if (!first) continue
    const code = run.map((at) => plainText(editor.api.node<TElement>(at)?.[0].children ?? [])).join('\n')
    const indent = indentAt(editor, first)
    const isSelected = run.some((at) => PathApi.isAncestor(at, editor.selection?.focus.path ?? []))
    for (const at of run.slice(1).reverse()) editor.tf.removeNodes({ at })
    editor.tf.replaceNodes({ ...newDrawing(code), ...indent }, { at: first, select: isSelected })
  }
}

/** Puts each line into the first of three columns. The columns around it become three. */
export function toColumns(editor: SlateEditor, lines: Path[]) {
  for (const line of [...lines].reverse()) wrapInColumns(editor, line)
}

function wrapInColumns(editor: SlateEditor, line: Path) {
  const [, group] = editor.api.above({ at: line, match: { type: 'column_group' } }) ?? []
  if (group) return setColumns(editor, { at: group, columns: 3 })
  const [first, ...others] = newColumns(3)
  if (!first) return
  const indent = indentAt(editor, line)
  editor.tf.unsetNodes('indent', { at: line })
  editor.tf.wrapNodes({ ...first, children: [] }, { at: line })
  editor.tf.wrapNodes({ type: 'column_group', ...indent, children: [] }, { at: line })
  editor.tf.insertNodes(others, { at: [...line, 1] })
}
