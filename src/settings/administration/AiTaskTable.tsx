import { useCallback, useEffect, useState } from 'react'
import type { Time } from '../../contracts/notes/note.ts'
import { LegacyApi } from '../../stores/legacyApi/LegacyApi.ts'
import { succeedsWithToast } from '../../stores/notes/runWithToast.ts'
import { formatNumber } from '../../texts/formatNumber.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { TimeText } from '../../ui/controls/TimeText.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { AdminTable } from './AdminTable.tsx'

interface AiTask {
  id: string
  name: string
  prompt: string
  schedule: string
  lastRun: Time | null
  isEnabled: boolean
}

const { aiTask } = LegacyApi

/** The scheduled tasks of the AI. This service has none. */
export function AiTaskTable() {
  const { t } = useTranslation()
  const [tasks, setTasks] = useState<AiTask[]>([])
  const [isLoading, setLoading] = useState(true)

  const load = useCallback(async () => {
    setLoading(true)
    try {
      setTasks(await aiTask.list.query())
    } catch (error) {
      console.error('Failed to load AI tasks:', error)
    } finally {
      setLoading(false)
    }
  }, [])
  useEffect(() => void load(), [load])

  const run = async (action: Promise<unknown>) => {
    await succeedsWithToast(action)
    await load()
  }

  if (tasks.length === 0) {
    return (
      <div className="ai-tasks-none">
        {isLoading ? (
          <LoadingIcon />
        ) : (
          <>
            <Icon icon="mdi:robot-outline" width={32} />
            <p>{t('no-ai-tasks')}</p>
            <small>{t('ai-task-hint')}</small>
          </>
        )}
      </div>
    )
  }
  return (
    <div className="settings-rows ai-tasks">
      <h3>
        <Icon icon="mdi:robot" width={18} />
        {t('ai-scheduled-tasks')}
        <span className="ai-task-count">{formatNumber(tasks.length)}</span>
      </h3>
      <AdminTable
        label={t('ai-scheduled-tasks')}
        columns={['name', 'schedule', 'last-run', 'status', 'action']}
      >
        {tasks.map(({ id, name, prompt, schedule, lastRun, isEnabled }) => (
          <tr key={id}>
            <td>
              <bdi>
                {name}
                <ControlTooltip>{prompt}</ControlTooltip>
              </bdi>
            </td>
            <td>
              <code>{schedule}</code>
            </td>
            <td>{lastRun ? <TimeText time={lastRun} /> : '-'}</td>
            <td>
              <span className="ai-task-status" data-enabled={isEnabled}>
                {t(isEnabled ? 'enabled' : 'disabled')}
              </span>
            </td>
            <td>
              <IconButton
                tooltip={isEnabled ? 'disable' : 'enable'}
                icon={isEnabled ? 'mdi:pause' : 'mdi:play'}
                containerSize={40}
                onClick={() => run(aiTask.toggle.mutate({ id, enabled: !isEnabled }))}
              />
              <IconButton
                tooltip="run-now"
                icon="mdi:lightning-bolt"
                containerSize={40}
                onClick={() => run(aiTask.runNow.mutate({ id }))}
              />
              <IconButton
                tooltip="delete"
                icon="mdi:delete-outline"
                containerSize={40}
                classNames={{ base: 'text-danger' }}
                onClick={() => run(aiTask.delete.mutate({ id }))}
              />
            </td>
          </tr>
        ))}
      </AdminTable>
    </div>
  )
}
