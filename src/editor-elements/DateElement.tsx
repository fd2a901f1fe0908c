import { getDateDisplayLabel } from '@platejs/date'
import type { DateElement as DateNode } from '../editor/document.ts'
import type { ElementProps } from '../editor/surface/ElementProps.ts'
import { useTranslation } from '../texts/useTranslation.ts'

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
