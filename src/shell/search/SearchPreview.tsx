import type { Note } from '../../contracts/note.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { noteTitleOrFirstLine } from './noteHits.ts'

/** The current hit as plain text. Wide screens only. */
export function SearchPreview({ note }: { note: Note | undefined }) {
  const { t } = useTranslation()
  if (!note) return <div className="search-preview search-hint">{t('hover-result-to-preview')}</div>
  const isShort = note.type === 'QUENZ'
  return (
    <article className="search-preview">
      <span className="search-chip">
        <Icon icon={isShort ? 'solar:bolt-linear' : 'solar:document-text-linear'} width={14} />
        {t(isShort ? 'quenzo' : 'note')}
      </span>
      <h2>{noteTitleOrFirstLine(note, t('untitled'))}</h2>
      <p className="whitespace-pre-wrap">{note.content}</p>
    </article>
  )
}
