import '../card/card.css'
import './detail.css'
import { type InfiniteData, useQuery, useQueryClient } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useLocation, useNavigate } from 'react-router'
import { type LegacyNote, toLegacyNote } from '../../contracts/legacyNote.ts'
import type { NoteListPage } from '../../contracts/note.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { Button } from '../../ui/controls/Button.tsx'
import { LoadingEmptyState } from '../../ui/controls/LoadingEmptyState.tsx'
import { LoadingIcon } from '../../ui/controls/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { cardNote } from '../card/cardNote.ts'
import { NoteCardBody } from '../card/NoteCardBody.tsx'
import { NoteCardFooter } from '../card/NoteCardFooter.tsx'
import { NoteCardHeader } from '../card/NoteCardHeader.tsx'
import { FeedFailure } from '../list/FeedFailure.tsx'
import { useLateFlag } from '../list/useLateFlag.ts'
import { noteTitle } from '../noteText/noteTitle.ts'
import { feedConfig } from '../view/feedConfig.ts'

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

const mostTries = 3

/** One note. Who comes from a list that holds it sees it before the service has answered. */
function useNote(id: string) {
  const api = useApi()
  const client = useQueryClient()
  const findListed = () =>
    client
      .getQueriesData<Partial<InfiniteData<NoteListPage>>>(api.note.list.pathFilter())
      .flatMap(([, list]) => list?.pages ?? [])
      .flatMap(({ items }) => items)
      .find((note) => note.id === id)
  const { data, error, ...query } = useQuery(
    api.note.get.queryOptions(
      { id },
      {
        placeholderData: findListed,
        select: toLegacyNote,
        retry: (failures, { data }) => data?.code !== 'NOT_FOUND' && failures < mostTries,
      },
    ),
  )
  return { note: data, isMissing: error?.data?.code === 'NOT_FOUND', ...query }
}

/** A note from its first word to its last, with its menu. */
const WholeNote = observer(function WholeNote({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const config = feedConfig()
  const shown = cardNote(note, { forceBlog: false, isSharePage: true, config })
  // Many notes begin with their title.
  const hasOwnTitle = Boolean(note.title?.trim()) && shown.title !== noteTitle('', note.content)
  return (
    <article className="whole-note">
      <BackButton />
      {note.isRecycle && (
        <p role="status" className="whole-note-state">
          {t('this-note-is-in-the-trash')}
        </p>
      )}
      <NoteCardHeader quenzoItem={shown} config={config} isShareMode={false} isExpanded />
      {hasOwnTitle && <h2>{shown.title}</h2>}
      <NoteCardBody quenzoItem={shown} isShareMode={false} isExpanded />
      <NoteCardFooter quenzoItem={shown} isShareMode={false} />
    </article>
  )
})

/** The router's key of the history entry that the application was opened at. */
const firstEntry = 'default'

/** Leads to where the reader came from: applications on a phone's home screen have no such button of their own. */
function BackButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { key } = useLocation()
  const leave = () => void (key === firstEntry ? navigate('/all') : navigate(-1))
  return (
    <Button
      size="sm"
      variant="ghost"
      startContent={<IconlyFlatIcon name="arrow-left" width={18} />}
      onClick={leave}
    >
      {t('back')}
    </Button>
  )
}
