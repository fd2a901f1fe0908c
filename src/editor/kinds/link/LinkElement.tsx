import { getLinkAttributes } from '@platejs/link'
import type { Link } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'

export const LinkElement = ({ editor, attributes, element, children }: ElementProps<Link>) => (
  <a
    {...attributes}
    {...getLinkAttributes(editor, element)}
    onPointerOver={(event) => event.stopPropagation()}
  >
    {children}
  </a>
)
