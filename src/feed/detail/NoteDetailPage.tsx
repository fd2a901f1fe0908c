import { useLocation } from 'react-router'
import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingEmptyState } from '../../ui/controls/LoadingEmptyState.tsx'
import { LoadingIcon } from '../../ui/controls/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { FeedFailure } from '../list/FeedFailure.tsx'
import { useLateFlag } from '../list/useLateFlag.ts'
import { useNote } from './useNote.ts'
import { WholeNote } from './WholeNote.tsx'

/** One note on a page of its own. */
export function NoteDetailPage() {
  const { t } = useTranslation()
  const { search } = useLocation()
  const id = new URLSearchParams(search).get('id') ?? ''
  const { note, isMissing, isError, isPaused, isFetching, isLoading, refetch } = useNote(id)
  const isLate = useLateFlag(isLoading, 180)

  // It may have been deleted while it was on screen.
  if (isMissing) return <LoadingEmptyState isEmpty emptyMessage={t('note-not-found')} />
  if (note) {
    return (
      <ScrollArea key={id} className="h-full" fixMobileTopBar>
        <WholeNote note={note} />
      </ScrollArea>
    )
  }
  if (isError || isPaused) return <FeedFailure isLoading={isFetching} onRetry={() => void refetch()} />
  return isLate && <LoadingIcon size={28} className="feed-loading" />
}
