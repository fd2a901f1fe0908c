import { useQueryClient } from '@tanstack/react-query'
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { CaptureComposer } from '../composer/capture/CaptureComposer.tsx'
import { newNoteDraft } from '../composer/drafts/newNoteDraft.ts'
import { NoteType } from '../contracts/notes/legacyNote.ts'
import { FeedFailure } from '../notes/list/FeedFailure.tsx'
import { feedConfig, rememberFeedConfig } from '../notes/view/feedConfig.ts'
import { resolveViewSettings, viewKindOf } from '../notes/view/viewSettings.ts'
import { markFirstScreenShown } from '../platform/idleTime.ts'
import { mediaQuery, wideScreen } from '../platform/useMediaQuery.ts'
import { trashPanels } from '../screens/panels.ts'
import { type NoteListKey, noteListKeyOf } from '../stores/frame/noteListPaths.ts'
import { otherTrashOf } from '../stores/frame/trashTab.ts'
import { filterOf } from '../stores/notes/listFilter.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { reloadAllNotes } from '../stores/notes/reloadAllNotes.ts'
import { RootStore } from '../stores/RootStore.ts'
import { userSettings } from '../stores/user/userSettings.ts'
import { type Translate, useTranslation } from '../texts/useTranslation.ts'
import { event } from '../transport/event.ts'
import type { NoteListQuery } from '../transport/notes/noteListQuery.ts'
import { LoadingEmptyState } from '../ui/controls/loading/LoadingEmptyState.tsx'
import { LoadingIcon } from '../ui/controls/loading/LoadingIcon.tsx'
import { onDemand } from '../ui/onDemand.tsx'
import { useDelayedFlag } from '../ui/useDelayedFlag.ts'
import { FeedList } from './list/FeedList.tsx'
import { NoQuenzes } from './list/NoQuenzes.tsx'
import { NothingMatches } from './list/NothingMatches.tsx'
import { feedQuery, useFeedNotes } from './list/useFeedNotes.ts'
import { useUnsentNotes } from './list/useUnsentNotes.ts'
import './list/feed.css'

export function HomeFeedPage() {
  const { pathname, search } = useLocation()
  const otherTrash = otherTrashOf(pathname, search)
  const Panel = otherTrash ? trashPanels[otherTrash] : FeedNotes
  return (
    <div className="feed-page">
      <div className="feed-top">
        <FeedHead />
      </div>
      <div className="feed-notes">
        <Panel />
      </div>
    </div>
  )
}

const RecycleBinHead = onDemand(async () => (await import('./trash/RecycleBinHead.tsx')).RecycleBinHead)
const FloatingAddButton = onDemand(
  async () => (await import('./addButton/FloatingAddButton.tsx')).FloatingAddButton,
)

const NoTaggedNotes = onDemand(async () => (await import('./list/NoTaggedNotes.tsx')).NoTaggedNotes)
const NotesFarDown = onDemand(async () => (await import('./list/NotesFarDown.ts')).NotesFarDown)

/** The notes of a list, in the order that the user has chosen. Call it in an observer. */
function listQuery(list: NoteListKey, address: URLSearchParams): NoteListQuery {
  const { isOrderByCreateTime } = resolveViewSettings(feedConfig(), viewKindOf(list))
  return {
    ...feedQuery(list, address),
    ...filterOf(list),
    sortBy: isOrderByCreateTime ? 'createdAt' : 'updatedAt',
  }
}

/** The composer above a list, or a button that opens it in a dialog. */
const FeedHead = observer(function FeedHead() {
  const { pathname, search } = useLocation()
  const address = new URLSearchParams(search)
  const list = noteListKeyOf(pathname, address)
  const { hasRoom, checkRoom } = useComposerRoom()
  const config = feedConfig()
  if (list === 'trash') {
    return (
      <div className="trash-room">
        <RecycleBinHead query={listQuery(list, address)} />
      </div>
    )
  }
  // The dialog stays open when a phone is turned.
  const { isNewNoteInDialog } = RootStore.Get(QuenzoStore)
  if (!hasRoom || config?.hidePcEditor || isNewNoteInDialog) return <FloatingAddButton />
  if (list === 'archived') return null
  const { maxHomePageWidth } = resolveViewSettings(config, viewKindOf(list))
  return (
    <div className="feed-head" style={{ maxWidth: maxHomePageWidth || undefined }}>
      <CaptureComposer onSended={checkRoom} />
    </div>
  )
})

/** Whether the composer stands above the list. If a phone is turned, it stays with what is written there until that is sent. */
function useComposerRoom() {
  const [screen] = useState(() => mediaQuery(wideScreen))
  const [hasRoom, setRoom] = useState(screen.matches)
  useEffect(() => {
    const update = () => {
      event.emit('editor:flush')
      setRoom(screen.matches() || (newNoteDraft.isBegun() && document.querySelector('.feed-head') !== null))
    }
    // The phone may have been turned since the first render.
    update()
    return screen.subscribe(update)
  }, [screen])
  return { hasRoom, checkRoom: () => setRoom(screen.matches()) }
}

function emptyMessage(list: NoteListKey, t: Translate): string | undefined {
  // It has other tabs.
  if (list === 'trash') return t('label-and-value', { label: t('notes'), value: t('trash-empty') })
  return list === 'archived' ? t('archive-empty') : undefined
}

/** The list of notes for the current address. */
const FeedNotes = observer(function FeedNotes() {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const address = new URLSearchParams(search)
  const list = noteListKeyOf(pathname, address)
  const store = RootStore.Get(QuenzoStore)
  const client = useQueryClient()
  const settings = resolveViewSettings(feedConfig(), viewKindOf(list))
  const filter = filterOf(list)
  const query = listQuery(list, address)
  const feed = useFeedNotes(query, store.forceQuery, store.isSelectingAll)
  const hasSpinner = useDelayedFlag(feed.isLoading, 180)

  useEffect(
    () =>
      reaction(
        () => userSettings.value,
        (config) => config && rememberFeedConfig(config),
        { fireImmediately: true },
      ),
    [],
  )

  useEffect(() => {
    store.noteTypeDefault = list === 'notes' ? NoteType.NOTE : NoteType.QUENZO
  }, [store, list])

  const isSettled = !feed.isLoading
  useEffect(() => {
    if (isSettled) markFirstScreenShown()
  }, [isSettled])

  const unsent = useUnsentNotes(query, feed.notes)
  const notes = useMemo(() => {
    // The service has no to-dos: only older clients created them.
    if (list === 'todo') return []
    if (unsent.length === 0) return feed.notes
    // Until the answer, the list has the note without its photos.
    return [...unsent, ...(feed.notes ?? []).filter(({ id }) => !unsent.some((note) => note.id === id))]
  }, [list, unsent, feed.notes])
  useEffect(() => {
    if (notes) store.keepSelected(notes)
  }, [store, notes])
  if (!notes) {
    if (feed.isError) {
      return <FeedFailure isLoading={feed.isFetching} onRetry={() => void feed.refetch()} />
    }
    return hasSpinner && <LoadingIcon size={28} className="feed-loading" />
  }
  const hasMore = list !== 'todo' && feed.hasNextPage
  // All that have loaded may have been deleted at once, and others follow.
  const isEmpty = notes.length === 0 && !hasMore
  return (
    <div className="relative h-full">
      {isEmpty && filter ? (
        <NothingMatches />
      ) : isEmpty && query.tagPath ? (
        <NoTaggedNotes tagPath={query.tagPath} />
      ) : isEmpty && list === 'quenzo' ? (
        <NoQuenzes />
      ) : (
        <LoadingEmptyState isEmpty={isEmpty} emptyMessage={emptyMessage(list, t)} />
      )}
      {feed.isLong && <NotesFarDown query={query} />}
      {!isEmpty && (
        <FeedList
          // Remount for each list, or it would keep the scroll position of the last one.
          key={JSON.stringify(query)}
          list={list}
          notes={notes}
          settings={settings}
          hasMore={hasMore}
          isLoading={feed.isLoading}
          isFetching={feed.isFetching}
          hasFailed={feed.notes ? feed.isFetchNextPageError : feed.isError}
          onMore={() => void (feed.notes ? feed.fetchNextPage({ cancelRefetch: false }) : feed.refetch())}
          onRefresh={() => reloadAllNotes(client)}
        />
      )}
    </div>
  )
})
