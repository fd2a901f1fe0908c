import './resourceTrash.css'
import { useEffect } from 'react'
import { marketplaceAppMark } from '../../apps/marks/marketplaceAppMark.ts'
import type { AppTrashEntry } from '../../contracts/apps/appRecord.ts'
import { markFirstScreenShown } from '../../platform/idleTime.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { useDelayedFlag } from '../../ui/useDelayedFlag.ts'
import { FinderEnd } from '../browser/FinderEnd.tsx'
import { furtherPages } from '../data/useAttachmentList.ts'
import { appEntityLabel, trashEntryTexts, useAppDataTrash, useRestoreAppEntity } from './appDataTrash.ts'

/** The deleted records of Apps, which can be restored. */
export function AppDataTrashTab() {
  const { t } = useTranslation()
  const list = useAppDataTrash()
  const { isLoadingMore, loadMore, retryMore } = furtherPages(list)
  const { mutate: restore, isPending, variables } = useRestoreAppEntity()
  const entries = list.data?.pages.flatMap(({ items }) => items) ?? []
  // This page has no feed, which would signal the first screen.
  useEffect(() => void markFirstScreenShown(), [])

  const restoreEntry = ({ id, installationId, version }: AppTrashEntry) =>
    restore(
      { installationId, entityId: id, baseVersion: version },
      { onSuccess: () => RootStore.Get(ToastPlugin).success(t('restored')) },
    )

  return (
    <div className="resource-trash">
      <LoadingEmptyState
        isLoading={useDelayedFlag(list.isLoading, 300)}
        isEmpty={list.data !== undefined && entries.length === 0}
        emptyMessage={t('label-and-value', { label: t('app-data'), value: t('trash-empty') })}
      />
      <ScrollArea className="flex-1" isPage onBottom={loadMore}>
        <ul className="app-trash">
          {entries.map((entry) => (
            <TrashEntry
              key={entry.id}
              entry={entry}
              isRestoring={isPending && variables.entityId === entry.id}
              onRestore={() => restoreEntry(entry)}
            />
          ))}
        </ul>
        <FinderEnd
          isLoading={isLoadingMore}
          onRetry={list.isLoadingError ? () => void list.refetch() : retryMore}
        />
      </ScrollArea>
    </div>
  )
}

interface TrashEntryProps {
  entry: AppTrashEntry
  isRestoring: boolean
  onRestore: () => void
}

function TrashEntry({ entry, isRestoring, onRestore }: TrashEntryProps) {
  const { t, language } = useTranslation()
  const mark = marketplaceAppMark(entry.appId)
  const { heading, body } = trashEntryTexts(entry)
  return (
    <li>
      {mark ? (
        <img src={mark} alt="" width={24} height={24} />
      ) : (
        <Icon icon="solar:widget-5-linear" width={24} />
      )}
      <div className="app-trash-texts">
        <small>{appEntityLabel(entry.appId, language, t('app-data'))}</small>
        <p className="truncate font-medium">{heading}</p>
        {body && (
          <p className="app-trash-body" dir="auto">
            {body}
          </p>
        )}
      </div>
      <Button
        size="sm"
        disabled={!entry.restorable}
        isLoading={isRestoring}
        startContent={<Icon icon="solar:restart-linear" width={16} />}
        onClick={onRestore}
      >
        {t('restore')}
      </Button>
    </li>
  )
}
