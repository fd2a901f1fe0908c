import { ElementApi, type Path, type SlateEditor, type TElement } from 'platejs'
import { boxTags } from '../../contracts/notes/blockTags.ts'

/** The blocks beside a block, and that itself. */
export const siblingsOf = (editor: SlateEditor, path: Path): TElement[] =>
  (editor.api.parent(path)?.[0].children ?? []).filter((node) => ElementApi.isElement(node))

const boxes = new Set<string>(['blockquote', ...boxTags])

/** Whether a block holds others, as the note itself does. */
export const isBox = ({ type }: TElement): boolean => boxes.has(type)
