import './labelWithTip.css'
import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Popover, PopoverContent, PopoverTrigger } from '../controls/floating/Popover.tsx'
import { Icon } from '../icons/Icon.tsx'

interface LabelWithTipProps {
  content: ReactNode
  toolTipContent: ReactNode
}

/** A label with an explanation for those who want one. A tap opens it too, where there is no pointer to hover with. */
export function LabelWithTip({ content, toolTipContent }: LabelWithTipProps) {
  const { t } = useTranslation()
  return (
    <span className="label-with-tip">
      {content}
      <Popover>
        <PopoverTrigger openOnHover delay={100} aria-label={t('explanation')}>
          <Icon icon="tabler:info-circle" width={16} />
        </PopoverTrigger>
        <PopoverContent className="label-tip" side="top" aria-label={t('explanation')}>
          {toolTipContent}
        </PopoverContent>
      </Popover>
    </span>
  )
}
