import { useState } from 'react'
import { formatDigits } from '../../texts/dates/formatDigits.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Calendar } from '../../ui/controls/calendar/Calendar.tsx'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { BackAwarePopover } from '../../ui/controls/floating/Popover.tsx'
import { TimeText } from '../../ui/controls/TimeText.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { type ExpiryType, endOfDay, expiryOf, shareExpiryOptions } from './linkSettings.ts'

interface LinkEndProps {
  /** Undefined for a link that never expires. */
  expiry: Date | undefined
  disabled: boolean
  onChange: (expiry: Date | undefined) => void
}

export function LinkEnd({ expiry, disabled, onChange }: LinkEndProps) {
  const { t } = useTranslation()
  const [type, setType] = useState<ExpiryType>(expiry ? 'custom' : 'never')
  const [isCalendarOpen, setCalendarOpen] = useState(false)
  return (
    <div className="flex flex-wrap items-end gap-2">
      <BackAwareSelect
        className="min-w-44 flex-1"
        label={
          <span className="flex items-center gap-2">
            {t('link-expiry')}
            {expiry && (
              <small className="inline-flex items-center gap-1 text-muted">
                <Icon icon="tabler:clock" width={14} />
                <TimeText time={expiry} />
              </small>
            )}
          </span>
        }
        value={type}
        disabled={disabled}
        options={shareExpiryOptions.map(({ key, label }) => ({ value: key, label: t(label) }))}
        onValueChange={(next) => {
          setType(next)
          onChange(expiryOf(next, expiry))
          setCalendarOpen(next === 'custom')
        }}
      />
      {type === 'custom' && (
        <BackAwarePopover
          aria-label={t('select-date')}
          isOpen={isCalendarOpen}
          onOpenChange={setCalendarOpen}
          trigger={<Button disabled={disabled}>{expiry ? formatDigits(expiry) : t('select-date')}</Button>}
        >
          <Calendar
            mode="single"
            selected={expiry}
            defaultMonth={expiry}
            disabled={{ before: new Date() }}
            onSelect={(date) => {
              if (date) onChange(endOfDay(date))
              setCalendarOpen(false)
            }}
          />
        </BackAwarePopover>
      )}
    </div>
  )
}
