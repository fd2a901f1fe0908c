import { observer } from 'mobx-react-lite'
import { type CSSProperties, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { selectLoadedNotes } from '../../notes/commands/selectNotes.ts'
import type { NoteViewSettings } from '../../notes/view/viewSettings.ts'
import { clamp } from '../../platform/clamp.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import type { NoteListKey } from '../../stores/frame/noteListPaths.ts'
import { filterOf, listFilter } from '../../stores/notes/listFilter.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { useFeedReady } from '../../stores/notes/useFeedReady.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { FeedCards } from './FeedCards.tsx'
import { useStableList } from './useStableList.ts'

interface FeedListProps {
  list: NoteListKey
  notes: readonly LegacyNote[]
  settings: NoteViewSettings
  hasMore: boolean
  /** So far, there are only notes that wait on this device. */
  isLoading: boolean
  /** Loading more now would cancel the running request. */
  isFetching: boolean
  /** The next page could not be loaded. */
  hasFailed: boolean
  onMore: () => void
  onRefresh?: () => Promise<unknown>
}

/** Pixels, as of the head above the list. */
const trashWidth = 960

/** A scrolling list of notes, which loads the next page before its reader reaches the end. */
export function FeedList(props: FeedListProps) {
  const { list, notes, settings, hasMore, isLoading, isFetching, hasFailed, onMore, onRefresh } = props
  const content = useRef<HTMLDivElement>(null)
  const shown = useStableList(content, notes)
  const isWide = useMediaQuery(wideScreen)
  const isFeedReady = useFeedReady()
  const gap = clamp(settings.cardGap, 4, 24)
  const style: CSSProperties & Record<'--card-gap', string> = {
    '--card-gap': `${gap}px`,
    maxWidth: list === 'trash' ? trashWidth : settings.maxHomePageWidth || undefined,
  }
  return (
    <ScrollArea
      className="h-full"
      fixMobileTopBar={list !== 'trash'}
      isPage
      onBottom={hasMore && !isFetching && !hasFailed ? onMore : undefined}
      onRefresh={onRefresh}
    >
      <div
        ref={content}
        className="feed-content"
        style={style}
        data-under-bar={list === 'quenzo' || undefined}
      >
        <MarqueeSelectionOfList surface={content} />
        <SelectionOfAll
          notes={shown}
          hasMore={hasMore}
          isFetching={isFetching}
          hasFailed={hasFailed}
          onMore={onMore}
        />
        {!isWide && isFeedReady && <SwipeGestures surface={content} />}
        <FeedCards
          notes={shown}
          settings={settings}
          gap={gap}
          hasMore={hasMore && !hasFailed}
          isNoteList={list === 'notes'}
        />
        <FeedEnd
          count={notes.length}
          isFiltered={filterOf(list) !== null}
          hasMore={hasMore || isLoading}
          hasFailed={hasFailed}
          onRetry={onMore}
        />
      </div>
    </ScrollArea>
  )
}

const SwipeGestures = onDemand(async () => (await import('../swipe/SwipeGestures.tsx')).SwipeGestures)

const MarqueeSelection = onDemand(
  async () => (await import('../selection/MarqueeSelection.tsx')).MarqueeSelection,
)

/** Selects cards by dragging a rectangle, while notes are being selected on a wide screen. */
const MarqueeSelectionOfList = observer(function MarqueeSelectionOfList({
  surface,
}: {
  surface: RefObject<HTMLElement | null>
}) {
  const store = RootStore.Get(QuenzoStore)
  const isActive = useMediaQuery(wideScreen) && store.isMultiSelectMode
  return (
    isActive && (
      <MarqueeSelection
        active
        surfaceRef={surface}
        selectedIds={store.curMultiSelectIds}
        onSelectionChange={(ids) => {
          store.isSelectingAll = false
          store.curMultiSelectIds = ids
          store.isMultiSelectMode = ids.length > 0
        }}
      />
    )
  )
})

/** Loads the whole list while all of its notes are being selected. */
const SelectionOfAll = observer(function SelectionOfAll({
  notes,
  hasMore,
  isFetching,
  hasFailed,
  onMore,
}: Pick<FeedListProps, 'notes' | 'hasMore' | 'isFetching' | 'hasFailed' | 'onMore'>) {
  const store = RootStore.Get(QuenzoStore)
  const { isSelectingAll } = store
  const { t } = useTranslation()
  /** An earlier failure is no reason to stop. */
  const hasAsked = useRef(false)
  const loadMore = useEffectEvent(() => {
    hasAsked.current = true
    onMore()
  })
  const stop = useEffectEvent(() => {
    store.isSelectingAll = false
    // Otherwise the notes selected so far would pass for the whole list.
    if (hasMore) RootStore.Get(ToastPlugin).error(t('notes-not-loaded'))
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when notes have been loaded
  useEffect(() => {
    if (!isSelectingAll) {
      hasAsked.current = false
      return
    }
    selectLoadedNotes()
    if (isFetching) return
    if (hasMore && !(hasFailed && hasAsked.current)) loadMore()
    else stop()
  }, [isSelectingAll, notes, hasMore, isFetching, hasFailed])
  return null
})

interface FeedEndProps {
  count: number
  isFiltered: boolean
  /** Further pages load automatically. */
  hasMore: boolean
  /** The next page could not be loaded. */
  hasFailed: boolean
  onRetry: () => void
}

function FeedEnd({ count, isFiltered, hasMore, hasFailed, onRetry }: FeedEndProps) {
  const { t } = useTranslation()
  if (hasFailed) {
    return (
      <Button size="sm" className="feed-end" onClick={onRetry}>
        {t('retry')}
      </Button>
    )
  }
  if (hasMore) {
    return (
      <p className="feed-end">
        <LoadingIcon />
      </p>
    )
  }
  return (
    <p className="feed-end gap-3">
      {t('all-notes-have-been-loaded', { items: count })}
      {/* Otherwise it looks as if the others were gone. */}
      {isFiltered && (
        <Button size="sm" onClick={() => listFilter.set(null)}>
          {t('label-and-value', { label: t('filter'), value: t('reset') })}
        </Button>
      )}
    </p>
  )
}
