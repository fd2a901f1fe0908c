import type { TElement } from 'platejs'

/** What menus offer for a block: the type of its element, the style of a list item, or a layout. */
export type BlockKind =
  | 'p'
  | 'h1'
  | 'h2'
  | 'h3'
  | 'h4'
  | 'h5'
  | 'h6'
  | 'disc'
  | 'decimal'
  | 'todo'
  | 'toggle'
  | 'code_block'
  | 'code_drawing'
  | 'blockquote'
  | 'callout'
  | 'table'
  | 'toc'
  | 'action_three_columns'
  | 'equation'
  | 'excalidraw'

/** The kind of a block. Items of every style other than numbers and tasks are bulleted. */
export function blockKindOf({ type, listStyleType }: TElement): string {
  if (!listStyleType) return type
  return listStyleType === 'decimal' || listStyleType === 'todo' ? listStyleType : 'disc'
}

/** Paragraphs with a marker before them: lists have no element of their own. */
export const itemProperties = {
  disc: { listStyleType: 'disc', indent: 1 },
  decimal: { listStyleType: 'decimal', indent: 1 },
  todo: { listStyleType: 'todo', indent: 1, checked: false },
}

export const isItemKind = (kind: string): kind is keyof typeof itemProperties => kind in itemProperties

/** Blocks that can be indented, and so can be list items. */
export const indentedTypes = [
  'h1',
  'h2',
  'h3',
  'h4',
  'h5',
  'h6',
  'p',
  'blockquote',
  'code_block',
  'toggle',
  'img',
]

/** Blocks that only have an indentation where a toggle holds them. */
export const heldTypes = [
  'callout',
  'table',
  'column_group',
  'equation',
  'code_drawing',
  'excalidraw',
  'hr',
  'toc',
  'video',
  'audio',
  'file',
  'media_embed',
  'placeholder',
  'app-block',
  'footnoteDefinition',
  'hidden_block',
]

export const listProperties = [
  'listStyleType',
  'indent',
  'listStart',
  'listRestart',
  'listRestartPolite',
  'checked',
]
