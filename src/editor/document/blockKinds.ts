import type { TElement } from 'platejs'

/** The kind of a block. Items of every style other than numbers and tasks are bulleted. */
export function blockKindOf({ type, listStyleType }: TElement): string {
  if (!listStyleType) return type
  return listStyleType === 'decimal' || listStyleType === 'todo' ? listStyleType : 'disc'
}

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
