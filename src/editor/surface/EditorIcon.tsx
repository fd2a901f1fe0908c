import { editorDrawings } from '../../ui/icons/drawings/editorDrawings.ts'
import type { flatDrawings } from '../../ui/icons/drawings/flatDrawings.ts'
import { addFlatIcons } from '../../ui/icons/flatIcons.ts'
import { type FlatIconProps, IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

addFlatIcons(editorDrawings)

export type EditorIconName = keyof typeof editorDrawings | keyof typeof flatDrawings

/** An icon of the editor's toolbars and menus. */
export const EditorIcon = ({
  width = 16,
  ...icon
}: Omit<FlatIconProps, 'name'> & { name: EditorIconName }) => <IconlyFlatIcon width={width} {...icon} />
