import { useTranslation } from '../../../texts/useTranslation.ts'

interface AppContentProps {
  appId?: string
  title: string
  summary?: string
}

/** What an App left in the note, in words that hold without the App. */
export function AppContent({ appId, title, summary }: AppContentProps) {
  const { t } = useTranslation()
  const label = t('app-content')
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset belongs to forms
    <div role="group" aria-label={label} data-app-block="true" data-app-id={appId} className="app-block">
      <small>{label}</small>
      <strong>{title}</strong>
      {summary && <span>{summary}</span>}
    </div>
  )
}
