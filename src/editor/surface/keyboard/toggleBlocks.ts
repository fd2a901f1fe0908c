import { unwrapCodeBlock } from '@platejs/code-block'
import { ElementApi, type Path, PathApi, type SlateEditor, type TElement, type TNode } from 'platejs'
import { indentAt } from '../../document/enclosingToggles.ts'
import { isBlock } from '../../document/nodeKinds.ts'

/**
 * Whether a key may turn a block into a heading, a paragraph or code: if it is a line of text, and not in a table, whose
 * cells can store nothing else. A picture or a formula would be lost.
 */
export const canBeToggled = (editor: SlateEditor, node: TNode, path: Path): boolean =>
  ElementApi.isElement(node) &&
  isBlock(node) &&
  node.type !== 'code_line' &&
  !editor.api.isVoid(node) &&
  !node.children.some(isBlock) &&
  !editor.api.above({ at: path, match: { type: 'table' } })

/** What the quote key wraps: the selected blocks, or all of the table or code that contains the selection. */
export const quotableRange = (editor: SlateEditor) =>
  editor.api.above({ match: { type: ['table', 'code_block'] } })?.[1] ?? editor.selection ?? undefined

/** Turns the selected blocks into code, or code into paragraphs. What cannot be code separates two code blocks. */
export function toggleCodeBlock(editor: SlateEditor) {
  if (editor.api.some({ match: { type: 'code_block' } })) return unwrapCodeBlock(editor)
  const paths = editor.api
    .blocks({ mode: 'lowest', match: (node, path) => canBeToggled(editor, node, path) })
    .map(([, path]) => path)
  editor.tf.withoutNormalizing(() => wrapInCode(editor, paths))
}

/** Turns lines into code. Adjacent ones become one block. */
export function wrapInCode(editor: SlateEditor, lines: Path[]) {
  for (const run of runsOf(lines).reverse()) {
    const [first] = run
    if (!first) continue
    // A toggle would end at code without the indentation of its lines.
    const indent = indentAt(editor, first)
    for (const at of run) editor.tf.setNodes({ type: 'code_line' }, { at })
    wrapSiblings(editor, { type: 'code_block', ...indent, children: [] }, first, run.length)
  }
}

/** Wraps some blocks, from the first on, in one element. */
export function wrapSiblings(editor: SlateEditor, element: TElement, first: Path, count: number) {
  editor.tf.wrapNodes(element, { at: first })
  for (let index = 1; index < count; index += 1) {
    editor.tf.moveNodes({ at: PathApi.next(first), to: [...first, index] })
  }
}

/** Groups the paths of adjacent siblings. */
export function runsOf(paths: Path[]): Path[][] {
  const runs: Path[][] = []
  for (const path of paths) {
    const run = runs.at(-1)
    const last = run?.at(-1)
    if (last && PathApi.equals(PathApi.next(last), path)) run?.push(path)
    else runs.push([path])
  }
  return runs
}
