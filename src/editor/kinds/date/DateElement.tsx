import { formatDateValue } from '@platejs/date'
import { useRef, useState } from 'react'
import { formatNearDay } from '../../../texts/dates/formatNearDay.ts'
import { parseDay } from '../../../texts/dates/parseDay.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Popover, PopoverContent } from '../../../ui/controls/floating/Popover.tsx'
import { onDemand } from '../../../ui/onDemand.tsx'
import { useEveryMinute } from '../../../ui/useEveryMinute.ts'
import type { DateElement as DateNode } from '../../document/document.ts'
import type { ElementProps } from '../../surface/ElementProps.ts'
import { focusAfter, focusNow } from '../../surface/renderNow.tsx'
import { useIsSelected } from '../../surface/selectedVoids.ts'
import { useSelectedKey } from '../../surface/useSelectedKey.ts'

const Calendar = onDemand(async () => (await import('../../../ui/controls/calendar/Calendar.tsx')).Calendar)

/** A day, which a calendar changes. */
export function DateElement({ editor, attributes, element, children }: ElementProps<DateNode>) {
  const { t } = useTranslation()
  useEveryMinute()
  const [isOpen, setOpen] = useState(false)
  const chip = useRef<HTMLTimeElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const isSelected = useIsSelected(editor, element)
  const open = () => setOpen(!editor.api.isReadOnly())
  useSelectedKey(editor, isSelected, 'Enter', open)
  const day = parseDay(element.date ?? '')

  const close = () => {
    setOpen(false)
    focusAfter(editor, panel.current)
  }
  const choose = (next: Date | undefined) => {
    const at = editor.api.findPath(element)
    // The same day again.
    if (!next || !at) return close()
    setOpen(false)
    editor.tf.setNodes({ date: formatDateValue(next) }, { at })
    editor.tf.unsetNodes('rawDate', { at })
    editor.tf.select(at, { next: true })
    focusNow(editor)
  }
  return (
    <span {...attributes} contentEditable={false} draggable={!editor.api.isReadOnly()}>
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: the text handles the keys */}
      <time
        ref={chip}
        className="date"
        dateTime={element.date}
        data-selected={isSelected || undefined}
        onClick={open}
      >
        {element.rawDate || (day ? formatNearDay(day) : element.date) || t('pick-a-date')}
      </time>
      {children}
      {isOpen && (
        // Mounted only while open: a closed popover per date would slow down long notes.
        <Popover open onOpenChange={close}>
          <PopoverContent
            ref={panel}
            anchor={chip}
            aria-label={t('date')}
            align="start"
            finalFocus={false}
            className="p-0"
          >
            <Calendar mode="single" autoFocus selected={day} defaultMonth={day} onSelect={choose} />
          </PopoverContent>
        </Popover>
      )}
    </span>
  )
}
