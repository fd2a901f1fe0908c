/*
 * Shows a date inline as a unit that cannot be typed in, with a prompt where there is no label.
 * The children are still rendered, because Slate needs them in the DOM.
 */
import { getDateDisplayLabel } from '@platejs/date'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { DateElement as DateNode } from '../document.ts'
import type { ElementProps } from '../surface/ElementProps.ts'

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
