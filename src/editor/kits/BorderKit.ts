import {
  type Descendant,
  ElementApi,
  type NodeEntry,
  type Path,
  PathApi,
  type SlateEditor,
  type TElement,
} from 'platejs'
import { createPlatePlugin } from 'platejs/react'
import { boxTypes, frameTypes } from '../document/blockKinds.ts'
import { plainText } from '../document/plainText.ts'
import { addedLine } from '../document/trailingLine.ts'
import { addFootnotes } from '../writing/inline/joinFootnotes.ts'
import { deleteReplaced, withNewFootnotes } from '../writing/inline/withNewFootnotes.ts'

/** Backspace at their start turns them into paragraphs. */
const opened = [...frameTypes, 'footnoteDefinition']

const boxes = [...boxTypes, 'footnoteDefinition']

const groups = [...opened, 'table', 'column_group']

/** Keeps text from crossing the border of a cell, column, callout or footnote, and pasted ones whole. */
export const BorderKit = [
  createPlatePlugin({ key: 'border' }).overrideEditor(({ editor, api: { shouldMergeNodes }, tf }) => {
    const { deleteBackward, deleteForward, deleteFragment, insertBreak, insertFragment, insertText } = tf
    let isStopped = false
    /** Without a merge, the framework would still move the caret to the other side of the border. */
    const remove = (removeText: () => void) => {
      const { selection } = editor
      isStopped = false
      removeText()
      if (isStopped && selection) editor.tf.select(selection)
    }
    const isVoid = ([node]: NodeEntry) => ElementApi.isElement(node) && editor.api.isVoid(node)
    return {
      api: {
        shouldMergeNodes: (before, after, options) => {
          if (PathApi.equals(boxOf(editor, before), boxOf(editor, after))) {
            // Text merged into a picture or a rule would be lost.
            return shouldMergeNodes(before, after, options) && !isVoid(before) && !isVoid(after)
          }
          const isCaretBefore = PathApi.isAncestor(before[1], editor.selection?.focus.path ?? [])
          isStopped = !(isCaretBefore
            ? removeEmptyLine(editor, before, after)
            : removeEmptyLine(editor, after, before))
          return false
        },
      },
      transforms: {
        deleteBackward: (unit) => {
          if (!openBox(editor)) remove(() => deleteBackward(unit))
        },
        deleteForward: (unit) => remove(() => deleteForward(unit)),
        deleteFragment: (options) => {
          removeLastGroups(editor)
          deleteFragment(options)
        },
        insertBreak: () => {
          removeLastGroups(editor)
          insertBreak()
        },
        insertText: (text, options) => {
          if (!options?.at) removeLastGroups(editor)
          insertText(text, options)
        },
        insertFragment: (fragment, options) => {
          if (options?.at) return insertFragment(fragment, options)
          deleteReplaced(editor)
          const own = withNewFootnotes(editor, withoutKnownFootnotes(editor, fragment))
          // The caret would be behind the footnotes of a pasted sentence, where nobody can write on in it.
          const isApart = own.every(isFootnote) && isOnOwnLine(editor)
          const text = isApart ? own : own.filter((node) => !isFootnote(node))
          if (text.length > 0) insertFragment(withLinesAround(editor, text), options)
          if (!isApart) addFootnotes(editor, own.filter(isFootnote))
        },
      },
    }
  }),
]

/** The path of the box that contains a block, or is that block. */
const boxOf = (editor: SlateEditor, [node, path]: NodeEntry): Path =>
  boxes.includes(String(node.type))
    ? path
    : (editor.api.above({ at: path, match: { type: boxes } })?.[1] ?? [])

/** Removes the groups that a selection from above ends with. The framework would only empty the last. */
function removeLastGroups(editor: SlateEditor) {
  const [start, end] = (editor.selection && editor.api.edges(editor.selection)) ?? []
  if (!start || !end) return
  const path = end.path.slice(0, PathApi.common(start.path, end.path).length + 1)
  const before = PathApi.previous(path)
  const isGroup = groups.includes(String(editor.api.node(path)?.[0].type))
  // After a triple click, a selection also ends at the start of what follows, which may be an empty callout.
  if (!before || !isGroup || !editor.api.isEnd(end, path) || editor.api.isStart(end, path)) return
  editor.tf.select({ anchor: start, focus: editor.api.end(before) ?? start })
  editor.tf.removeNodes({ at: path })
  removeLastGroups(editor)
}

/** Removes the caret's line if it is empty and outside of the box next to it. Returns whether it did. */
function removeEmptyLine(editor: SlateEditor, line: NodeEntry, neighbour: NodeEntry): boolean {
  const isOutside = PathApi.isAncestor(boxOf(editor, line), boxOf(editor, neighbour))
  if (!isOutside || !editor.api.isCollapsed() || !editor.api.isEmpty(line[1])) return false
  editor.tf.removeNodes({ at: line[1] })
  return true
}

const isFootnote = (node?: Descendant): node is TElement =>
  ElementApi.isElement(node) && node.type === 'footnoteDefinition'

/**
 * Sentences are copied with their footnotes, which the note may have already. Words copied from a footnote come with it, too:
 * pasted beside it or into a line, they are only words.
 */
function withoutKnownFootnotes(editor: SlateEditor, fragment: Descendant[]): Descendant[] {
  const [only, other] = fragment
  const known = (footnote: TElement) =>
    editor.children.find((block) => isFootnote(block) && block.identifier === footnote.identifier)
  if (isFootnote(only) && !other) return known(only) || !isOnOwnLine(editor) ? only.children : fragment
  const isKnown = (node: Descendant) => {
    const own = isFootnote(node) && known(node)
    return own && plainText([own]) === plainText([node])
  }
  return fragment.filter((node) => !isKnown(node))
}

/** Whether the caret is in an empty line outside of all boxes. Elsewhere, a footnote would tear the text apart. */
function isOnOwnLine(editor: SlateEditor): boolean {
  const [, at] = editor.api.block() ?? []
  return at?.length === 1 && editor.api.isEmpty(at)
}

/**
 * Pasting joins the ends of a fragment with the text around the caret. That would take a callout, a footnote or a table apart,
 * and the lines of a code block, so these get an empty line beside them.
 */
function withLinesAround(editor: SlateEditor, fragment: Descendant[]): Descendant[] {
  const { selection } = editor
  if (editor.api.above({ match: { type: ['table', 'code_block'] } })) return fragment
  if (editor.api.isCollapsed() && editor.api.isEmpty(selection, { block: true })) {
    // People would go on writing in the last footnote of what they have pasted.
    return fragment.at(-1)?.type === 'footnoteDefinition' ? [...fragment, addedLine()] : fragment
  }
  // The framework joins nothing with a single table.
  if (fragment.length === 1 && fragment[0]?.type === 'table') return fragment
  const isAtStart = editor.api.isAt({ start: true })
  return [
    ...(isWhole(fragment[0]) && !isAtStart ? [addedLine()] : []),
    ...fragment,
    ...(isWhole(fragment.at(-1)) ? [addedLine()] : []),
  ]
}

const isWhole = (block?: Descendant) =>
  !!block &&
  ([...opened, 'column_group', 'table'].includes(String(block.type)) ||
    (block.type === 'code_block' && plainText([block]).includes('\n')))

/** Backspace at the start of a callout or footnote turns it into paragraphs. Returns whether the caret was there. */
function openBox(editor: SlateEditor): boolean {
  const [line, at] = editor.api.block() ?? []
  const [box, path] = (at && editor.api.parent(at)) ?? []
  const isLine = line?.type === 'p' && !line.listStyleType
  if (!path || !isLine || !opened.includes(String(box?.type))) return false
  if (!editor.api.isCollapsed() || !editor.api.isStart(editor.selection?.anchor, path)) return false
  editor.tf.unwrapNodes({ at: path })
  return true
}
