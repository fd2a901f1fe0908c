import { useTranslation } from '../../../texts/useTranslation.ts'

/** Stands for a drawing that cannot be shown here, or a note of nothing else would look empty. */
export function Drawing() {
  const { t } = useTranslation()
  return (
    <div className="app-block">
      <small>{t('drawing')}</small>
    </div>
  )
}
