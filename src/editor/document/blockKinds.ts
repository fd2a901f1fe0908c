import type { TElement } from 'platejs'
import { frameTags, voidTags } from '../../contracts/notes/blockTags.ts'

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

export const frameTypes: readonly string[] = frameTags

/** Boxes whose children are blocks of their own, and whose border no text crosses. */
export const boxTypes = ['column', 'td', 'th', ...frameTypes]

/** Blocks that only have an indentation where a toggle holds them. */
export const heldTypes = [
  ...frameTypes,
  ...voidTags,
  'table',
  'column_group',
  'equation',
  'code_drawing',
  'hr',
  'placeholder',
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
