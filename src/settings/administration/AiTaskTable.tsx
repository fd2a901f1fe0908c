import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

/** The scheduled tasks of the AI. Nothing makes one yet. */
export function AiTaskTable() {
  const { t } = useTranslation()
  return (
    <div className="ai-tasks">
      <Icon icon="mdi:robot-outline" width={32} />
      <p>{t('no-ai-tasks')}</p>
      <small>{t('ai-task-hint')}</small>
    </div>
  )
}
