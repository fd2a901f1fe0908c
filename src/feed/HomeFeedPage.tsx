import { useQueryClient } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { NoteType } from '../contracts/legacyNote.ts'
import { firstScreenShown } from '../platform/firstScreen.ts'
import { noteListKeyOf } from '../stores/frame/noteListPaths.ts'
import { QuenzoStore } from '../stores/notes/QuenzoStore.ts'
import { RootStore } from '../stores/RootStore.ts'
import { reloadAllNotes } from '../transport/notes/reloadAllNotes.ts'
import { LoadingEmptyState } from '../ui/controls/LoadingEmptyState.tsx'
import { LoadingIcon } from '../ui/controls/LoadingIcon.tsx'
import { FeedFailure } from './list/FeedFailure.tsx'
import { FeedHead } from './list/FeedHead.tsx'
import { FeedList } from './list/FeedList.tsx'
import { listedNotes } from './list/listedNotes.ts'
import { useFeedNotes } from './list/useFeedNotes.ts'
import { useLateFlag } from './list/useLateFlag.ts'
import { feedConfig, rememberFeedConfig } from './view/feedConfig.ts'
import { resolveViewSettings, viewKindOf } from './view/viewSettings.ts'
import './list/feed.css'

/** The list of notes that the address names. */
const FeedNotes = observer(function FeedNotes() {
  const { pathname, search } = useLocation()
  const address = new URLSearchParams(search)
  const list = noteListKeyOf(pathname, address)
  const store = RootStore.Get(QuenzoStore)
  const client = useQueryClient()
  const settings = resolveViewSettings(feedConfig(), viewKindOf(list))
  const sortBy = settings.isOrderByCreateTime ? 'createdAt' : 'updatedAt'
  const query = { ...listedNotes(list, address), sortBy } as const
  const feed = useFeedNotes(query, store.forceQuery)
  const isLate = useLateFlag(feed.isLoading, 180)

  const { value: config } = store.config
  useEffect(() => {
    if (config) rememberFeedConfig(config)
  }, [config])

  useEffect(() => {
    store.noteTypeDefault = list === 'notes' ? NoteType.NOTE : NoteType.QUENZO
  }, [store, list])

  const isSettled = !feed.isLoading
  useEffect(() => {
    if (isSettled) firstScreenShown()
  }, [isSettled])

  // The service has no to-dos: they are a kind of note that only older clients wrote.
  const notes = list === 'todo' ? [] : feed.notes
  if (!notes) {
    // Without connection the request waits for one, and never fails.
    if (feed.isError || feed.isPaused) {
      return <FeedFailure isLoading={feed.isFetching} onRetry={() => void feed.refetch()} />
    }
    return isLate && <LoadingIcon size={28} className="feed-loading" />
  }
  return (
    <div className="relative h-full">
      <LoadingEmptyState isEmpty={notes.length === 0} />
      {notes.length > 0 && (
        <FeedList
          // One list must not begin where the reader has scrolled to in another.
          key={JSON.stringify(query)}
          list={list}
          notes={notes}
          settings={settings}
          hasMore={feed.hasNextPage}
          isFetching={feed.isFetching}
          hasFailed={feed.isFetchNextPageError || (feed.hasNextPage && feed.isPaused)}
          onMore={() => void feed.fetchNextPage({ cancelRefetch: false })}
          onRefresh={() => reloadAllNotes(client)}
        />
      )}
    </div>
  )
})

export const HomeFeedPage = () => (
  <div className="feed-page">
    <FeedHead />
    <div className="feed-notes">
      <FeedNotes />
    </div>
  </div>
)
