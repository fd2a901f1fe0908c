import { listFilter } from '../../stores/notes/listFilter.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'

/** Shown in place of a list that its filter leaves empty. */
export function NothingMatches() {
  const { t } = useTranslation()
  return (
    <div className="feed-failure">
      <p role="status">{t('no-note-matches-filter')}</p>
      <Button onClick={() => listFilter.set(null)}>{t('reset')}</Button>
    </div>
  )
}
