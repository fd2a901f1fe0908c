import { getLinkAttributes } from '@platejs/link'
import type { Link } from '../../document/document.ts'
import { hasAndroidKeyboard } from '../../surface/androidInput.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { edge } from '../../surface/renderText.tsx'

export const LinkElement = ({ editor, attributes, element, children }: ElementProps<Link>) => (
  <a
    {...attributes}
    {...getLinkAttributes(editor, element)}
    onPointerOver={(event) => event.stopPropagation()}
  >
    {children}
    {/* Android would compose what is typed behind the link into it. Before the link, an edge would cause that. */}
    {hasAndroidKeyboard && edge}
  </a>
)
