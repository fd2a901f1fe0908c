import { insertDate } from '@platejs/date'
import { getFootnoteDefinition, getNextFootnoteIdentifier, insertFootnote } from '@platejs/footnote'
import type { Path, SlateEditor } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import type { BlockKind } from '../../document/blockKinds.ts'
import { isInTable } from '../../document/isInTable.ts'
import type { EditorIconName } from '../../surface/EditorIcon.tsx'
import { parseWholeNote } from '../../surface/longNotes/UnparsedText.ts'
import { insertInlineEquation } from '../inline/insertEquation.ts'
import { insertBlock } from './insertBlock.ts'

export interface SlashMenuItem {
  value: string
  /** A translation key. */
  label: string
  keywords?: readonly string[]
  icon: EditorIconName
  /** Off if the inserted element opens a form that takes the focus. */
  focusEditor?: boolean
  onSelect: (editor: PlateEditor, value: string) => void
}

export interface SlashMenuGroup {
  /** A translation key. */
  group: string
  /** Whether table cells, which store text only, can hold its items. */
  isInline?: boolean
  items: readonly SlashMenuItem[]
}

type ItemLook = Pick<SlashMenuItem, 'label' | 'icon' | 'keywords' | 'focusEditor'>

const block = (value: BlockKind, look: ItemLook): SlashMenuItem => ({
  value,
  ...look,
  onSelect: (editor) => insertBlock(editor, value, { upsert: true }),
})

type InlineKind = 'date' | 'action_footnote' | 'inline_equation'

const inline = (value: InlineKind, look: ItemLook): SlashMenuItem => ({
  value,
  ...look,
  onSelect: (editor) => insertInlineElement(editor, value),
})

const columns = block('action_three_columns', { label: 'three-columns', icon: 'columns' })

const groups: readonly SlashMenuGroup[] = [
  {
    group: 'basic-blocks',
    items: [
      block('p', { label: 'text-block', icon: 'text', keywords: ['paragraph'] }),
      block('h1', { label: 'heading-1', icon: 'heading-1', keywords: ['title', 'h1'] }),
      block('h2', { label: 'heading-2', icon: 'heading-2', keywords: ['subtitle', 'h2'] }),
      block('h3', { label: 'heading-3', icon: 'heading-3', keywords: ['subtitle', 'h3'] }),
      block('disc', {
        label: 'bulleted-list',
        icon: 'editor-list-bullet',
        keywords: ['unordered', 'ul', '-'],
      }),
      block('decimal', {
        label: 'numbered-list',
        icon: 'editor-list-number',
        keywords: ['ordered', 'ol', '1'],
      }),
      block('todo', {
        label: 'todo-list',
        icon: 'todo',
        keywords: ['checklist', 'task', 'checkbox', '[]'],
      }),
      block('toggle', {
        label: 'toggle',
        icon: 'chevron-right',
        keywords: ['collapsible', 'expandable'],
      }),
      block('code_block', { label: 'insert-code-block', icon: 'code-block', keywords: ['```'] }),
      block('table', { label: 'table', icon: 'table' }),
      block('blockquote', {
        label: 'blockquote',
        icon: 'quote',
        keywords: ['citation', 'blockquote', 'quote', '>'],
      }),
      block('callout', { label: 'callout', icon: 'callout', keywords: ['note'] }),
    ],
  },
  {
    group: 'advanced-blocks',
    items: [
      block('toc', { label: 'table-of-contents', icon: 'contents', keywords: ['toc'] }),
      columns,
      block('equation', { label: 'equation', icon: 'equation', focusEditor: false }),
      block('excalidraw', { label: 'excalidraw', icon: 'drawing', keywords: ['excalidraw'] }),
      block('code_drawing', {
        label: 'code-drawing',
        icon: 'code-block',
        keywords: ['code-drawing', 'diagram', 'plantuml', 'graphviz', 'flowchart', 'mermaid'],
        focusEditor: false,
      }),
    ],
  },
  {
    group: 'inline-elements',
    isInline: true,
    items: [
      inline('date', { label: 'date', icon: 'calendar', keywords: ['time'] }),
      inline('action_footnote', {
        label: 'footnote',
        icon: 'footnote',
        keywords: ['citation', 'fn', 'footnote', '[^]'],
      }),
      inline('inline_equation', { label: 'inline-equation', icon: 'equation', focusEditor: false }),
    ],
  },
]

/** What "/" offers at a place: in a table cell only what goes into text, and in columns no further ones. */
export function slashMenuAt(editor: SlateEditor, at: Path | undefined): readonly SlashMenuGroup[] {
  if (!at) return groups
  if (isInTable(editor, at)) return groups.filter(({ isInline }) => isInline)
  if (!editor.api.above({ at, match: { type: 'column' } })) return groups
  return groups.map((group) => ({ ...group, items: group.items.filter((item) => item !== columns) }))
}

/** Inserts an element into the text at the caret. */
export function insertInlineElement(editor: PlateEditor, kind: InlineKind) {
  if (kind === 'date') insertDate(editor)
  else if (kind === 'action_footnote') addFootnote(editor)
  else insertInlineEquation(editor, '')
}

/** Inserts a reference and its footnote, which takes the selected text and the caret. */
function addFootnote(editor: PlateEditor) {
  // Its number depends on all of the others.
  parseWholeNote(editor)
  const identifier = getNextFootnoteIdentifier(editor)
  // The framework's own way to the footnote needs its navigation highlight, which is off.
  insertFootnote(editor, { identifier, focusDefinition: false })
  const [, path] = getFootnoteDefinition(editor, { identifier }) ?? []
  if (path) editor.tf.select(path, { edge: 'end' })
}
