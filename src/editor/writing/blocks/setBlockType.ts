import { type Path, PathApi, type PathRef, type SlateEditor, type TElement } from 'platejs'
import { frameTypes, listProperties } from '../../document/blockKinds.ts'
import { indentAt, textLevel } from '../../document/enclosingToggles.ts'
import { isInTable } from '../../document/isInTable.ts'
import { isBlock } from '../../document/nodeKinds.ts'
import { siblingsOf } from '../../document/siblings.ts'
import { canBeToggled, wrapSiblings } from '../../surface/keyboard/toggleBlocks.ts'
import { type BlockKind, blockTable } from './blockTable.ts'

/**
 * Turns the block at a path, or else the selected blocks, into another kind. Quotes, callouts, code and diagrams are
 * turned line by line. What has no text stays as it is, and so do tables and columns.
 */
export function setBlockType(editor: SlateEditor, kind: BlockKind, { at }: { at?: Path } = {}) {
  if (!blockTable[kind].turnInto || isInTable(editor, at)) return
  editor.tf.withoutNormalizing(() => {
    const blocks = (at ? [at] : selectedBlocks(editor)).map((path) => editor.api.pathRef(path))
    if (kind === 'blockquote') return quote(editor, blocks)
    if (kind === 'p' && !at) leaveQuotes(editor, blocks)
    convert(editor, kind, pathsOf(blocks.flatMap((block) => toLines(editor, block, kind))))
    pathsOf(blocks)
  })
}

/** The lowest blocks of the selection, with code as a whole. */
function selectedBlocks(editor: SlateEditor): Path[] {
  const paths = editor.api
    .blocks({ mode: 'lowest' })
    .map(([{ type }, path]) => (type === 'code_line' ? PathApi.parent(path) : path))
  return paths.filter((path, index) => !PathApi.equals(path, paths[index - 1] ?? []))
}

const pathsOf = (blocks: PathRef[]): Path[] =>
  blocks.flatMap((block) => {
    const path = block.unref()
    return path ? [path] : []
  })

const unwrapped = ['blockquote', 'code_block', ...frameTypes]

/** Replaces a box around text, or a diagram, by its lines. Returns the lines that can take the new kind. */
function toLines(editor: SlateEditor, block: PathRef, kind: BlockKind): PathRef[] {
  const at = block.current
  const [element] = (at && editor.api.node<TElement>(at)) ?? []
  if (!at || !element || (element.type === kind && /^code/.test(kind))) return []
  const { type, children } = element
  if (type === 'code_drawing') {
    const lines = codeOf(element).split('\n')
    const indent = indentAt(editor, at)
    editor.tf.replaceNodes(
      lines.map((text) => ({ type: 'p', ...indent, children: [{ text }] })),
      { at, select: true },
    )
    return lines.map((_, index) => editor.api.pathRef([...PathApi.parent(at), (at.at(-1) ?? 0) + index]))
  }
  if (!unwrapped.includes(type) || !children.every(isBlock)) {
    return canBeToggled(editor, element, at) ? [editor.api.pathRef(at)] : []
  }
  const lines = children.map((_, index) => editor.api.pathRef([...at, index]))
  if (type === 'code_block') {
    for (const { current } of lines) if (current) editor.tf.setNodes({ type: 'p' }, { at: current })
  }
  editor.tf.unwrapNodes({ at })
  return type === 'code_block' ? lines : lines.flatMap((line) => toLines(editor, line, kind))
}

function codeOf({ data }: TElement): string {
  const code = data && typeof data === 'object' && 'code' in data ? data.code : ''
  return typeof code === 'string' ? code : ''
}

function convert(editor: SlateEditor, kind: BlockKind, lines: Path[]) {
  // Less indentation would end the toggle around a line.
  const levels = lines.map((at) => {
    const [line] = editor.api.node<TElement>(at) ?? []
    return line ? textLevel(siblingsOf(editor, at), line) : 0
  })
  for (const [index, at] of lines.entries()) {
    if (!editor.api.node<TElement>(at)?.[0].listStyleType) continue
    editor.tf.unsetNodes(listProperties, { at })
    const indent = levels[index] ?? 0
    if (indent > 0) editor.tf.setNodes({ indent }, { at })
  }
  const { turnInto, insert } = blockTable[kind]
  if (turnInto?.convert) return turnInto.convert(editor, lines)
  const { children: _, indent: added, ...properties } = insert()
  for (const [index, at] of lines.entries()) {
    const indent = (levels[index] ?? 0) + Number(added ?? 0)
    editor.tf.setNodes({ ...properties, ...(indent > 0 && { indent }) }, { at })
  }
}

/** Wraps all of the blocks in one quote, with the pictures and tables between them. */
function quote(editor: SlateEditor, blocks: PathRef[]) {
  const isQuoted = blocks.some(
    ({ current }) => current && editor.api.some({ at: current, match: { type: 'blockquote' } }),
  )
  const lines = isQuoted ? [] : blocks.map((block) => toLines(editor, block, 'blockquote'))
  const hasText = lines.some(({ length }) => length > 0)
  const paths = pathsOf(blocks.flatMap((block, index) => (lines[index]?.length ? lines[index] : [block])))
  const [first, last] = [paths[0], paths.at(-1)]
  if (!hasText || !first || !last) return
  let around = PathApi.equals(first, last) ? PathApi.parent(first) : (PathApi.common(first, last) ?? [])
  // Rows and columns can't stand in a quote without their table or layout.
  while (/^(?:table|tr|column_group)$/.test(String(editor.api.node(around)?.[0].type))) {
    around = PathApi.parent(around)
  }
  const depth = around.length
  const from = first.slice(0, depth + 1)
  const count = (last[depth] ?? 0) - (first[depth] ?? 0) + 1
  wrapSiblings(editor, { type: 'blockquote', children: [] }, from, count)
}

/** A paragraph of a quote is text already: turned into text, it leaves the quote. */
function leaveQuotes(editor: SlateEditor, blocks: PathRef[]) {
  for (const { current } of blocks) {
    const [block] = (current && editor.api.node<TElement>(current)) ?? []
    if (!current || block?.type !== 'p' || block.listStyleType) continue
    if (editor.api.parent(current)?.[0].type === 'blockquote') editor.tf.liftNodes({ at: current })
  }
}
