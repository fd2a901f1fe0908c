/*
 * Renders the links and dates that stand within text. A link spreads the link plugin's attributes
 * after the editor's own, so the plugin's win where both set one. A date cannot be edited as text,
 * and shows a translated prompt when no label comes back for it.
 */
import { getDateDisplayLabel } from '@platejs/date'
import { getLinkAttributes } from '@platejs/link'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { DateElement as DateNode, Link } from '../document/document.ts'
import type { ElementProps } from '../surface/ElementProps.ts'

export const LinkElement = ({ editor, attributes, element, children }: ElementProps<Link>) => (
  <a
    {...attributes}
    {...getLinkAttributes(editor, element)}
    onPointerOver={(event) => event.stopPropagation()}
  >
    {children}
  </a>
)

export function DateElement({ attributes, element, children }: ElementProps<DateNode>) {
  const { t } = useTranslation()
  return (
    <span {...attributes} contentEditable={false}>
      <time className="date" dateTime={element.date}>
        {getDateDisplayLabel(element) ?? t('pick-a-date')}
      </time>
      {children}
    </span>
  )
}
