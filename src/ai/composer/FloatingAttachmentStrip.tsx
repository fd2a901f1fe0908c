import { observer } from 'mobx-react-lite'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../texts/useTranslation.ts'
import { RemoveChip, useAttached } from './ComposerChips.tsx'
import { LiquidAttachmentChip } from './LiquidAttachmentChip.tsx'
import { useLeavingChips } from './useLeavingChips.ts'

/** Seconds between the entries of two chips. */
const step = 0.035

/** What goes along with the question, above the dock of phones, which has no room for it. */
export const FloatingAttachmentStrip = observer(function FloatingAttachmentStrip({
  container,
}: {
  container: HTMLElement
}) {
  const { t } = useTranslation()
  const chips = useLeavingChips(useAttached())
  if (chips.length === 0) return null
  return createPortal(
    <ul className="ai-floating-chips" aria-label={t('reference-notes')}>
      {chips.map(({ chip, isFirst, isLeaving }, index) => (
        <LiquidAttachmentChip
          key={chip.key}
          delay={chip.isTool ? 0 : index * step}
          isStill={isFirst}
          isLeaving={isLeaving}
        >
          <span className="truncate" data-tool={chip.isTool || undefined}>
            {chip.label}
          </span>
          <RemoveChip {...chip} />
        </LiquidAttachmentChip>
      ))}
    </ul>,
    container,
  )
})
