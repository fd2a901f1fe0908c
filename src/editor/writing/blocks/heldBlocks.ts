import { type Descendant, type NodeEntry, type Path, PathApi, type SlateEditor, type TElement } from 'platejs'
import { indentedTypes, listProperties } from '../../document/blockKinds.ts'
import { enclosingToggles, indentOf, textLevel } from '../../document/enclosingToggles.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { withHeldBlocks } from '../../surface/blockSelection.ts'

/** Moves blocks by a level, with what belongs to them. A list item that leaves the first level becomes text. */
export function indentBlocks(editor: SlateEditor, paths: Path[], by: 1 | -1) {
  // A toggle on the first level can't move further out, and what it holds would leave it.
  const canMove = (at: Path) => by > 0 || !!editor.api.node<TElement>(at)?.[0].indent
  editor.tf.withNewBatch(() =>
    editor.tf.withoutNormalizing(() => {
      for (const at of withHeldBlocks(editor, paths.filter(canMove))) shiftIndent(editor, at, by)
    }),
  )
}

function shiftIndent(editor: SlateEditor, at: Path, by: number) {
  const shifted = Number(editor.api.node<TElement>(at)?.[0].indent ?? 0) + by
  if (shifted > 0) editor.tf.setNodes({ indent: shifted }, { at })
  else editor.tf.unsetNodes(listProperties, { at })
}

/** Keeps a toggle whole into which some blocks were moved: with less indentation than its content, they would end it. */
export function holdInToggle(editor: SlateEditor, first: Path, count: number) {
  const from = first.at(-1) ?? 0
  const siblings = siblingsOf(editor, first)
  const moved = siblings.slice(from, from + count)
  const others = siblings.toSpliced(from, count)
  const next = others[from]
  const toggle = next && enclosingToggles(others).get(next)?.at(-1)
  const missing = toggle ? indentOf(toggle) + 1 - Math.min(...moved.map(indentOf)) : 0
  if (missing <= 0) return
  for (const index of moved.keys()) shiftIndent(editor, [...first.slice(0, -1), from + index], missing)
}

/** Returns pasted blocks with the indentation of the text around the caret, if a toggle holds that or ends there. */
export function heldFragment(editor: SlateEditor, fragment: Descendant[]): Descendant[] {
  const [start] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  const [line, path] = (start && editor.api.block<TElement>({ at: start })) ?? []
  const blocks = fragment.filter(isBlock)
  if (!line || !path || blocks.length === 0) return fragment
  const siblings = siblingsOf(editor, path)
  const isToggle = line.type === 'toggle'
  if (!isToggle && !enclosingToggles(siblings).has(line)) return fragment
  const level = isToggle ? indentOf(line) + 1 : textLevel(siblings, line)
  const by = level - Math.min(...blocks.map(indentOf))
  return fragment.map((node) => (isBlock(node) ? { ...node, indent: Number(node.indent ?? 0) + by } : node))
}

type Lift = SlateEditor['tf']['liftNodes']

/** Takes lines out of a quote or other box. They get its indentation, or they would end the toggle around it. */
export function liftFromBox(editor: SlateEditor, options: Parameters<Lift>[0], lift: Lift) {
  const lines = linesToLift(editor, options).flatMap((path) => {
    const at = PathApi.parent(path)
    const [box] = (at.length > 0 && editor.api.node<TElement>(at)) || []
    const level = box?.indent ? textLevel(siblingsOf(editor, at), box) : 0
    return level > 0 ? [{ ref: editor.api.pathRef(path), level }] : []
  })
  lift(options)
  for (const { ref, level } of lines) {
    const at = ref.unref()
    if (at) shiftIndent(editor, at, level)
  }
}

function linesToLift(editor: SlateEditor, options: Parameters<Lift>[0] = {}): Path[] {
  const { at = editor.selection, match } = options
  if (!at) return []
  if (!match && PathApi.isPath(at)) return [at]
  const found = match ? options : { block: true }
  return Array.from(editor.api.nodes({ mode: 'lowest', ...found, at }), ([, path]) => path)
}

/**
 * Moves the indentation that all lines of a quote share to the quote itself, and removes that of blocks that have none
 * outside of toggles and list items. Returns whether there was something to change.
 */
export function normalizeIndent(editor: SlateEditor, [block, path]: NodeEntry<TElement>): boolean {
  if (block.type === 'blockquote') {
    const lines = siblingsOf(editor, [...path, 0])
    if (lines.length === 0 || lines.some((line) => textLevel(lines, line) <= 0)) return false
    const level = Math.min(...lines.map((line) => textLevel(lines, line)))
    for (const index of lines.keys()) shiftIndent(editor, [...path, index], -level)
    shiftIndent(editor, path, level)
    return true
  }
  if (!block.indent || indentedTypes.includes(block.type)) return false
  const siblings = siblingsOf(editor, path)
  if (enclosingToggles(siblings).has(block) || belongsToItem(siblings, path.at(-1) ?? 0)) return false
  editor.tf.unsetNodes('indent', { at: path })
  return true
}

/** Whether a block stands below a list item, and further in. */
function belongsToItem(siblings: TElement[], index: number): boolean {
  const indent = Number(siblings[index]?.indent)
  const holder = siblings.slice(0, index).findLast((block) => Number(block.indent ?? 0) < indent)
  return holder?.listStyleType !== undefined
}
