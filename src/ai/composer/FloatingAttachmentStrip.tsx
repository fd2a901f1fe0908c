import { observer } from 'mobx-react-lite'
import { createPortal } from 'react-dom'
import { useTranslation } from '../../texts/useTranslation.ts'
import { type Attached, RemoveChip, useAttached } from './ComposerChips.tsx'
import { LiquidAttachmentChip } from './LiquidAttachmentChip.tsx'
import { useLeavingChips } from './useLeavingChips.ts'

/** Returns a note's title as a single line of plain text. */
const floatingChipTitle = (name: string, fallback: string) => {
  const title = name
    .replace(/<[^>]*>/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  return title === '.md' ? `${fallback}.md` : title
}

/** The delay between the animations of two chips, in seconds. */
const step = 0.035

/** The question's attachments on phones, above the bottom bar, which has no room for them. */
export const FloatingAttachmentStrip = observer(function FloatingAttachmentStrip({
  container,
}: {
  container: HTMLElement
}) {
  const { t } = useTranslation()
  const chips = useLeavingChips(useAttached())
  if (chips.length === 0) return null
  // A tool comes first, without a delay.
  const first = chips[0]?.chip.kind === 'tool' ? 0 : 1
  const titleOf = ({ kind, label }: Attached) =>
    kind === 'note' ? floatingChipTitle(label, t('untitled')) : label
  return createPortal(
    <ul className="ai-floating-chips" aria-label={t('reference-notes')}>
      {chips.map(({ chip, isFirst, isLeaving }, index) => (
        <LiquidAttachmentChip
          key={chip.key}
          delay={(first + index) * step}
          kind={chip.kind}
          isStill={isFirst}
          isLeaving={isLeaving}
        >
          <span className="truncate">{titleOf(chip)}</span>
          <RemoveChip {...chip} label={titleOf(chip)} />
        </LiquidAttachmentChip>
      ))}
    </ul>,
    container,
  )
})
