import type { Path, SlateEditor } from 'platejs'
import type { EditorBlock } from '../../document/document.ts'
import type { EditorIconName } from '../../surface/EditorIcon.tsx'
import { wrapInCode } from '../../surface/keyboard/toggleBlocks.ts'
import { calloutIcon } from './calloutIcon.ts'
import { toColumns, toDrawing } from './convertLines.ts'
import { emptyParagraph, newColumns, newDrawing, newTable } from './newBlocks.ts'

interface BlockEntry {
  icon: EditorIconName
  /** A translation key. */
  label: string
  /** Other words that find it in the slash menu: the English name too, which people know in every language. */
  keywords?: readonly string[]
  /** The part of the slash menu that offers it. */
  group?: 'basic-blocks' | 'advanced-blocks'
  /** A new one opens a form, which takes the focus. */
  opensForm?: boolean
  /** Returns the empty block that is inserted. */
  insert: () => EditorBlock
  /** Only if text can become it. */
  turnInto?: TurnInto
}

interface TurnInto {
  /** Where "Turn into" shows it differently. */
  label?: string
  icon?: EditorIconName
  /** Without this, each line takes the properties of the block that `insert` returns. */
  convert?: (editor: SlateEditor, lines: Path[]) => void
}

const children = [{ text: '' }]
const heading = (type: 'h1' | 'h2' | 'h3' | 'h4' | 'h5' | 'h6') => () => ({ type, children })

/** The kinds of blocks that people can insert, or turn text into. All menus read this table, in its order. */
const table = {
  p: {
    icon: 'text',
    label: 'text-block',
    keywords: ['text', 'paragraph'],
    group: 'basic-blocks',
    insert: emptyParagraph,
    turnInto: {},
  },
  h1: {
    icon: 'heading-1',
    label: 'heading-1',
    keywords: ['heading 1', 'title'],
    group: 'basic-blocks',
    insert: heading('h1'),
    turnInto: {},
  },
  h2: {
    icon: 'heading-2',
    label: 'heading-2',
    keywords: ['heading 2', 'subtitle'],
    group: 'basic-blocks',
    insert: heading('h2'),
    turnInto: {},
  },
  h3: {
    icon: 'heading-3',
    label: 'heading-3',
    keywords: ['heading 3', 'subtitle'],
    group: 'basic-blocks',
    insert: heading('h3'),
    turnInto: {},
  },
  h4: { icon: 'heading-4', label: 'heading-4', insert: heading('h4'), turnInto: {} },
  h5: { icon: 'heading-5', label: 'heading-5', insert: heading('h5'), turnInto: {} },
  h6: { icon: 'heading-6', label: 'heading-6', insert: heading('h6'), turnInto: {} },
  disc: {
    icon: 'editor-list-bullet',
    label: 'bulleted-list',
    keywords: ['bulleted list', 'unordered', 'ul', '-'],
    group: 'basic-blocks',
    insert: () => ({ type: 'p', listStyleType: 'disc', indent: 1, children }),
    turnInto: {},
  },
  decimal: {
    icon: 'editor-list-number',
    label: 'numbered-list',
    keywords: ['numbered list', 'ordered', 'ol', '1'],
    group: 'basic-blocks',
    insert: () => ({ type: 'p', listStyleType: 'decimal', indent: 1, children }),
    turnInto: {},
  },
  todo: {
    icon: 'todo',
    label: 'todo-list',
    keywords: ['to-do list', 'checklist', 'task', 'checkbox', '[]'],
    group: 'basic-blocks',
    insert: () => ({ type: 'p', listStyleType: 'todo', indent: 1, checked: false, children }),
    turnInto: {},
  },
  toggle: {
    icon: 'chevron-right',
    label: 'toggle',
    keywords: ['collapsible', 'expandable'],
    group: 'basic-blocks',
    insert: () => ({ type: 'toggle', children }),
    turnInto: { label: 'toggle-list' },
  },
  code_block: {
    icon: 'code-block',
    label: 'insert-code-block',
    keywords: ['```'],
    group: 'basic-blocks',
    insert: () => ({ type: 'code_block', children: [{ type: 'code_line', children }] }),
    turnInto: { label: 'code-block', convert: wrapInCode },
  },
  code_drawing: {
    icon: 'code-block',
    label: 'code-drawing',
    keywords: ['code-drawing', 'diagram', 'plantuml', 'graphviz', 'flowchart', 'mermaid'],
    group: 'advanced-blocks',
    opensForm: true,
    insert: () => newDrawing(''),
    turnInto: { icon: 'code', convert: toDrawing },
  },
  table: { icon: 'table', label: 'table', group: 'basic-blocks', insert: () => newTable(2, 2) },
  blockquote: {
    icon: 'quote',
    label: 'blockquote',
    keywords: ['citation', 'blockquote', 'quote', '>'],
    group: 'basic-blocks',
    insert: () => ({ type: 'blockquote', children: [emptyParagraph()] }),
    // `setBlockType` wraps all of the selected blocks in one.
    turnInto: { label: 'quote' },
  },
  callout: {
    icon: 'callout',
    label: 'callout',
    keywords: ['note'],
    group: 'basic-blocks',
    insert: () => ({ type: 'callout', icon: calloutIcon(), children: [emptyParagraph()] }),
  },
  toc: {
    icon: 'contents',
    label: 'table-of-contents',
    keywords: ['table of contents', 'toc'],
    group: 'advanced-blocks',
    insert: () => ({ type: 'toc', children }),
  },
  action_three_columns: {
    icon: 'columns',
    label: 'three-columns',
    group: 'advanced-blocks',
    insert: () => ({ type: 'column_group', children: newColumns(3) }),
    turnInto: { convert: toColumns },
  },
  equation: {
    icon: 'equation',
    label: 'equation',
    group: 'advanced-blocks',
    opensForm: true,
    insert: () => ({ type: 'equation', texExpression: '', children }),
  },
  excalidraw: {
    icon: 'drawing',
    label: 'excalidraw',
    keywords: ['drawing'],
    group: 'advanced-blocks',
    insert: () => ({ type: 'excalidraw', children }),
  },
} satisfies Record<string, BlockEntry>

export type BlockKind = keyof typeof table

export const blockTable: Readonly<Record<BlockKind, BlockEntry>> = table

const isBlockKind = (name: string): name is BlockKind => name in table

export const blockKinds = Object.keys(table).filter(isBlockKind)
