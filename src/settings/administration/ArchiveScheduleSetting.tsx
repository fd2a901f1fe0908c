import './administration.css'
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { succeedsWithToast } from '../../stores/notes/runWithToast.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { SettingsCard } from '../../ui/settings/SettingsCard.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { AiTaskTable } from './AiTaskTable.tsx'

let saving: ReturnType<typeof setTimeout> | undefined

/** Saves once the typing pauses. An emptied field would archive everything, so it is never sent. */
function saveAutoArchiveDays(typed: string) {
  clearTimeout(saving)
  if (!isPossible(typed)) return
  saving = setTimeout(
    () => succeedsWithToast(saveSetting('autoArchivedDays', Number(typed), { staysShown: true })),
    500,
  )
}

const isPossible = (typed: string) => Number.isSafeInteger(Number(typed)) && Number(typed) >= 1

/** Archives everybody's old short notes, after as many days as the administrator chooses. */
export const ArchiveScheduleSetting = observer(function ArchiveScheduleSetting() {
  const { t } = useTranslation()
  const store = RootStore.Get(QuenzoStore)
  const [typed, setTyped] = useState<string>()
  useEffect(() => void store.task.call(), [store])
  const title = t('schedule-archive-quenzo')
  const days = typed ?? String(userSettings.value?.autoArchivedDays || 90)
  const unit = t('days-unit', { count: Number(days) })
  return (
    <SettingsCard icon="tabler:clock" title={t('schedule-task')} description={t('schedule-task-description')}>
      <div className="settings-rows">
        <SettingsRow
          leftContent={<SettingsRowLabel title={title} description={t('schedule-archive-quenzo-hint')} />}
          rightContent={
            <div className="archive-schedule">
              <TextField
                type="number"
                min={1}
                aria-label={unit}
                value={days}
                onChange={({ target }) => {
                  setTyped(target.value)
                  saveAutoArchiveDays(target.value)
                }}
                onBlur={() => typed !== undefined && !isPossible(typed) && setTyped(undefined)}
              />
              <span>{unit}</span>
              <Switch
                aria-label={title}
                isOn={store.ArchiveTask?.isRunning === true}
                isLoading={store.updateArchiveTask.loading.value}
                onChange={(isOn) => store.updateArchiveTask.call(isOn)}
              />
            </div>
          }
        />
      </div>
      <AiTaskTable />
    </SettingsCard>
  )
})
