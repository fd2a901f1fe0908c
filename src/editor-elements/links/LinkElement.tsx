import { getLinkAttributes } from '@platejs/link'
import type { Link } from '../../editor/document.ts'
import type { ElementProps } from '../../editor/surface/ElementProps.ts'

export const LinkElement = ({ editor, attributes, element, children }: ElementProps<Link>) => (
  <a
    {...attributes}
    {...getLinkAttributes(editor, element)}
    onPointerOver={(event) => event.stopPropagation()}
  >
    {children}
  </a>
)
