import { useTranslation } from '../../texts/useTranslation.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { StillIcon } from './StillIcon.tsx'

const noteAddress = (noteId: string) => `/detail?id=${encodeURIComponent(noteId)}`

/** Link from a file to its note. Not in the tab order: the arrow keys move between files. */
export function SourceNoteBadge({ noteId }: { noteId: string }) {
  const { t } = useTranslation()
  return (
    <PageLink
      to={noteAddress(noteId)}
      className="finder-note-badge"
      aria-label={t('from-note')}
      tabIndex={-1}
      draggable={false}
      onClick={stopPropagation}
      onDoubleClick={stopPropagation}
    >
      <StillIcon icon="hugeicons:note" width={15} />
      <ControlTooltip delay={200}>{t('from-note')}</ControlTooltip>
    </PageLink>
  )
}

export function SourceNoteChip({ noteId }: { noteId: string }) {
  const { t } = useTranslation()
  return (
    <PageLink to={noteAddress(noteId)} className="finder-note-chip" onClick={stopPropagation}>
      <StillIcon icon="tabler:note" width={13} />
      {t('from-note')}
    </PageLink>
  )
}
