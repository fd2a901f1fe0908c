import { getLinkAttributes } from '@platejs/link'
import { notePath } from '../../../markdown/elements/notePath.ts'
import type { Link } from '../../document/document.ts'
import { hasAndroidKeyboard } from '../../surface/androidInput.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { edge } from '../../surface/renderText.tsx'

/** While people read, another site would replace the application, with all that is loading and playing there. */
const newTab = { target: '_blank', rel: 'noopener noreferrer' }

export function LinkElement({ editor, attributes, element, children }: ElementProps<Link>) {
  const link = getLinkAttributes(editor, element)
  const leadsAway = link.href && /^(?:https?:|\/)/.test(link.href) && !notePath(link.href)
  return (
    <a
      {...attributes}
      {...(leadsAway && newTab)}
      {...link}
      onPointerOver={(event) => event.stopPropagation()}
    >
      {children}
      {/* Android would compose what is typed behind the link into it. Before the link, an edge would cause that. */}
      {hasAndroidKeyboard && edge}
    </a>
  )
}
