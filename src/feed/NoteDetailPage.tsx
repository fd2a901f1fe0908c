import '../notes/card/card.css'
import './noteDetail.css'
import { type InfiniteData, useQuery, useQueryClient } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { type LegacyNote, toLegacyNote } from '../contracts/notes/legacyNote.ts'
import type { NoteListPage } from '../contracts/notes/note.ts'
import { noteTitle } from '../contracts/notes/noteTitle.ts'
import { scrollToPlace } from '../editor/surface/caret/scrollToCaret.ts'
import { keepInView, whileSettling } from '../editor/surface/keepInView.ts'
import { findFirstHit } from '../markdown/text/findFirstHit.ts'
import { cardNote } from '../notes/card/cardNote.ts'
import { editNote, isForControl } from '../notes/card/editNote.ts'
import { NoteCardBody } from '../notes/card/NoteCardBody.tsx'
import { NoteCardFooter } from '../notes/card/NoteCardFooter.tsx'
import { NoteCardHeader } from '../notes/card/NoteCardHeader.tsx'
import { UnsentMark } from '../notes/card/UnsentMark.tsx'
import { hasDraft } from '../notes/card/unsentWords.ts'
import { NoteComments } from '../notes/comments/NoteComments.tsx'
import { ShowEditQuenzoModel } from '../notes/dialogs/ShowEditQuenzoModel.tsx'
import { FeedFailure } from '../notes/list/FeedFailure.tsx'
import { useSearchedWords } from '../notes/useSearchedWords.ts'
import { feedConfig } from '../notes/view/feedConfig.ts'
import { useTranslation } from '../texts/useTranslation.ts'
import { useApi } from '../transport/api.tsx'
import { othersInterval } from '../transport/notes/useNoteLists.ts'
import { Button } from '../ui/controls/buttons/Button.tsx'
import { LoadingEmptyState } from '../ui/controls/loading/LoadingEmptyState.tsx'
import { LoadingIcon } from '../ui/controls/loading/LoadingIcon.tsx'
import { ScrollArea } from '../ui/controls/scrollArea/ScrollArea.tsx'
import { IconlyFlatIcon } from '../ui/icons/IconlyFlatIcon.tsx'
import { useDelayedFlag } from '../ui/useDelayedFlag.ts'

/** A single note on its own page. */
export function NoteDetailPage() {
  const { search } = useLocation()
  const id = new URLSearchParams(search).get('id') ?? ''
  const { note, isMissing, isError, isFetching, isLoading, refetch } = useNote(id)
  const hasSpinner = useDelayedFlag(isLoading, 180)

  // Checked first: the note may have been deleted while it was displayed.
  if (isMissing) return <MissingNote id={id} />
  if (note) {
    return (
      <ScrollArea key={id} className="h-full" fixMobileTopBar>
        <WholeNote note={note} />
      </ScrollArea>
    )
  }
  if (isError) return <FeedFailure isLoading={isFetching} onRetry={() => void refetch()} />
  return hasSpinner && <LoadingIcon size={28} className="feed-loading" />
}

/** The composer for new notes offers the words that were not sent for it. */
const MissingNote = observer(function MissingNote({ id }: { id: string }) {
  const { t } = useTranslation()
  return (
    <div className="flex h-full flex-col items-center justify-center gap-3">
      <LoadingEmptyState isEmpty isAbsolute={false} emptyMessage={t('note-not-found')} />
      {hasDraft(id) && (
        <Button onClick={() => ShowEditQuenzoModel('2xl', 'create')}>{t('unsent-words')}</Button>
      )}
    </div>
  )
})

const maxRetries = 3

/** Loads a note, with its copy in a cached list as placeholder. */
function useNote(id: string) {
  const api = useApi()
  const client = useQueryClient()
  const findInLists = () =>
    client
      .getQueriesData<Partial<InfiniteData<NoteListPage>>>(api.note.list.pathFilter())
      .flatMap(([, list]) => list?.pages ?? [])
      .flatMap(({ items }) => items)
      .find((note) => note.id === id)
  const { data, error, ...query } = useQuery(
    api.note.get.queryOptions(
      { id },
      {
        placeholderData: findInLists,
        select: toLegacyNote,
        staleTime: 0,
        refetchOnWindowFocus: true,
        refetchInterval: othersInterval,
        retry: (failures, { data }) => data?.code !== 'NOT_FOUND' && failures < maxRetries,
      },
    ),
  )
  return { note: data, isMissing: error?.data?.code === 'NOT_FOUND', ...query }
}

const WholeNote = observer(function WholeNote({ note }: { note: LegacyNote }) {
  const { t } = useTranslation()
  const config = feedConfig()
  const article = useRef<HTMLElement>(null)
  const searched = useSearchedWords(note.id)
  const showSearched = useEffectEvent(() => {
    const text = article.current?.querySelector('.note-card-fold')
    if (searched && text) selectWords(text, searched.words)
  })
  const searchedAt = searched?.time
  // Once for each search: the router reads the same one again from the history.
  useEffect(() => {
    if (searchedAt) showSearched()
  }, [searchedAt])
  const shown = cardNote(note, { forceBlog: false, isSharePage: true, config })
  // A title that repeats the first line is not shown twice.
  const hasOwnTitle = Boolean(note.title?.trim()) && shown.title !== noteTitle('', note.content)
  return (
    <article
      ref={article}
      className="whole-note whole-pictures"
      onDoubleClick={(event) => isForControl(event) || editNote(note)}
    >
      <BackButton />
      {note.isRecycle && (
        <p role="status" className="whole-note-state">
          {t('this-note-is-in-the-trash')}
        </p>
      )}
      <UnsentMark note={note} />
      <NoteCardHeader quenzoItem={shown} config={config} isShareMode={false} isExpanded />
      {hasOwnTitle && <h2 dir="auto">{shown.title}</h2>}
      <NoteCardBody quenzoItem={shown} isShareMode={false} isExpanded />
      <NoteCardFooter quenzoItem={shown} isShareMode={false} />
      <NoteComments note={note} />
    </article>
  )
})

const blocks = 'p, li, th, td, h1, h2, h3, h4, h5, h6, pre, summary'

/** Selects the first place of searched words, and scrolls there. */
function selectWords(note: Element, words: string) {
  const nodes = document.createTreeWalker(note, NodeFilter.SHOW_TEXT)
  const starts = new Map<Node, number>()
  let text = ''
  let block: Element | null | undefined
  for (let node = nodes.nextNode(); node; node = nodes.nextNode()) {
    const around = node.parentElement?.closest(blocks)
    // Two cells with "2" and "3" are no "23".
    if (around !== block) text += ' '
    block = around
    starts.set(node, text.length)
    text += node.textContent
  }
  const [from, to] = findFirstHit(text, words) ?? []
  if (from === undefined || to === undefined) return
  const hit = new Range()
  for (const [node, start] of starts) {
    const end = start + (node.textContent ?? '').length
    if (from >= start && from < end) hit.setStart(node, from - start)
    if (to > start && to <= end) hit.setEnd(node, to - start)
  }
  // In a closed toggle, or on another page of a table, the words have no place to scroll to.
  for (const toggle of note.querySelectorAll('details')) if (hit.intersectsNode(toggle)) toggle.open = true
  for (const row of note.querySelectorAll('tr')) if (hit.intersectsNode(row)) delete row.dataset.otherPage
  window
    .getSelection()
    ?.setBaseAndExtent(hit.startContainer, hit.startOffset, hit.endContainer, hit.endOffset)
  keepInView(() => hit.startContainer.parentElement, 'center')
  // The middle of a paragraph that is higher than the window may be far from them.
  whileSettling(() => scrollToPlace(hit))
}

/** The router's key for the first history entry. */
const firstEntry = 'default'

/** Goes back in history: web apps on a phone's home screen have no back button. */
function BackButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { key } = useLocation()
  const goBack = () => void (key === firstEntry ? navigate('/all') : navigate(-1))
  return (
    <Button
      size="sm"
      variant="ghost"
      startContent={<IconlyFlatIcon name="arrow-left" width={18} />}
      onClick={goBack}
    >
      {t('back')}
    </Button>
  )
}
