import type { MouseEvent } from 'react'
import { opensNewTab } from '../../platform/opensNewTab.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { PageLink } from '../../ui/controls/PageLink.tsx'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { StillIcon } from './StillIcon.tsx'

const noteAddress = (noteId: string) => `/detail?id=${encodeURIComponent(noteId)}`

/**
 * Leads from a file to its note, for the pointer only: options can't contain links. The file's details have one for the
 * keyboard.
 */
export function SourceNoteBadge({ noteId }: { noteId: string }) {
  const { t } = useTranslation()
  const navigate = usePageNavigate()
  function open(event: MouseEvent) {
    event.stopPropagation()
    if (opensNewTab(event)) window.open(noteAddress(noteId))
    else void navigate(noteAddress(noteId))
  }
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: for the pointer only
    // biome-ignore lint/a11y/noStaticElementInteractions: for the pointer only
    <span
      data-marquee-ignore
      className="finder-note-badge"
      title={t('from-note')}
      onClick={open}
      onDoubleClick={stopPropagation}
    >
      <StillIcon icon="hugeicons:note" width={15} />
    </span>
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
