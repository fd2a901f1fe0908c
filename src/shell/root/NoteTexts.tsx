import { useTranslation } from 'react-i18next'
import { useLocation } from 'react-router'
import { useInfiniteNoteList } from '../../startup/transport/notes/useInfiniteNoteList.ts'
import { Button } from '../controls/Button.tsx'
import { LoadingIcon } from '../controls/LoadingIcon.tsx'
import { listedNotes } from './listedNotes.ts'

/** The user's notes as they wrote them. */
export function NoteTexts() {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const { data, isError, isFetching, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } =
    useInfiniteNoteList(listedNotes(pathname, new URLSearchParams(search)))
  const notes = data?.pages.flatMap(({ items }) => items)

  if (!notes && isError) {
    return (
      <div className="flex flex-col items-center gap-4 py-24">
        <p role="alert" className="text-muted">
          {t('request-failed')}
        </p>
        <Button isLoading={isFetching} onClick={() => refetch()}>
          {t('retry')}
        </Button>
      </div>
    )
  }
  if (!notes) return <LoadingIcon className="flex justify-center py-24 text-muted" />
  if (notes.length === 0) {
    return <p className="py-24 text-center text-muted">{t('no-data-here-well-then-time-to-write-a-note')}</p>
  }
  return (
    <>
      <ul className="divide-y divide-border">
        {notes.map(({ id, title, content }) => (
          <li key={id} className="whitespace-pre-wrap py-5 leading-relaxed [overflow-wrap:anywhere]">
            {title && <h2 className="mb-1 font-semibold">{title}</h2>}
            {content}
          </li>
        ))}
      </ul>
      {hasNextPage && (
        <Button className="my-6 self-center" isLoading={isFetchingNextPage} onClick={() => fetchNextPage()}>
          {t('show-more')}
        </Button>
      )}
    </>
  )
}
