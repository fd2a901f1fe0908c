import { NoteType } from '../../contracts/legacyNote.ts'
import { useTranslation } from '../../texts/useTranslation.ts'

/** Names what a note of this type can be made into, in the colour of that kind. */
export function ConvertLabel({ type }: { type: NoteType }) {
  const { t } = useTranslation()
  const isNote = type === NoteType.NOTE
  return (
    <>
      {t('convert-to')}{' '}
      <span className={isNote ? 'text-primary-text' : 'text-info'}>{t(isNote ? 'quenzo' : 'note')}</span>
    </>
  )
}
