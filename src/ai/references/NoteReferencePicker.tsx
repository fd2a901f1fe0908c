import './references.css'
import { useInfiniteQuery } from '@tanstack/react-query'
import { type ReactElement, useState } from 'react'
import type { Note } from '../../contracts/notes/note.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { formatNoteTime } from '../../stores/notes/formatNoteTime.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { BackAwarePopover } from '../../ui/controls/floating/Popover.tsx'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NotePreview } from './previewText.tsx'
import { useThrottledValue } from './useThrottledValue.ts'

interface NoteReferencePickerProps {
  /** The button that opens the popover. */
  iconButton?: ReactElement
  onSelect: (note: Note) => void
  /** The ids of notes that can't be chosen. */
  blackList?: readonly string[]
  /** A translation key, for the default button. */
  tooltip?: string
  /** Closes the popover after a note is chosen. */
  autoClose?: boolean
  placement?: 'bottom' | 'top-start'
  /** That of a menu around it, whose cover would take the presses elsewhere. */
  portalContainer?: HTMLElement
  /** Shows the search without a popover. */
  inline?: boolean
}

/** Searches the user's notes to choose one. */
export function NoteReferencePicker({
  iconButton,
  onSelect,
  blackList = [],
  tooltip = 'reference',
  autoClose = true,
  placement = 'bottom',
  portalContainer,
  inline = false,
}: NoteReferencePickerProps) {
  const [isOpen, setOpen] = useState(false)
  if (inline) return <NoteSearch blackList={blackList} onSelect={onSelect} />
  const isAbove = placement === 'top-start'
  return (
    <BackAwarePopover
      isOpen={isOpen}
      onOpenChange={setOpen}
      trigger={iconButton ?? <IconButton tooltip={tooltip} icon="tabler:link" />}
      side={isAbove ? 'top' : 'bottom'}
      align={isAbove ? 'start' : 'center'}
      sideOffset={8}
      portalContainer={portalContainer}
      className="reference-popover"
      // A menu around it would take the letters for the names of its items. Escape closes the popover at the document.
      onKeyDown={(event) => event.key !== 'Escape' && event.stopPropagation()}
    >
      <NoteSearch
        blackList={blackList}
        onSelect={(note) => {
          // A second Enter meets the popover while it fades out, and would add the next note.
          if (!isOpen) return
          if (autoClose) setOpen(false)
          onSelect(note)
        }}
      />
    </BackAwarePopover>
  )
}

/** The minimum interval between searches while typing, in milliseconds. */
const searchInterval = 500

function NoteSearch({
  blackList,
  onSelect,
}: Required<Pick<NoteReferencePickerProps, 'blackList' | 'onSelect'>>) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const query = useThrottledValue(text, searchInterval).trim()
  const { data, isFetching, hasNextPage, fetchNextPage, refetch, ...list } = useNotes(query)
  const notes = data?.pages.flatMap(({ items }) => items) ?? []
  const hasFailed = data ? list.isFetchNextPageError : list.isError
  const canLoad = hasNextPage && !isFetching && !hasFailed
  const isTaken = ({ id }: Note) => blackList.includes(String(id))
  const first = notes.find((note) => !isTaken(note))
  return (
    <div className="reference-search">
      <label className="reference-field">
        <Icon icon="tabler:search" width={16} />
        <input
          // biome-ignore lint/a11y/noAutofocus: the picker was opened to type here
          autoFocus
          type="search"
          aria-label={t('search-notes')}
          placeholder={t('search-notes')}
          value={text}
          onChange={({ target }) => setText(target.value)}
          onKeyDown={(event) => {
            const isFound = query !== '' && query === text.trim()
            if (event.key !== 'Enter' || !isFound || !first || isForInputMethod(event.nativeEvent)) return
            // The question has the focus next, and would get the line break.
            event.preventDefault()
            onSelect(first)
          }}
        />
      </label>
      <ScrollArea className="reference-list" onBottom={canLoad ? () => void fetchNextPage() : undefined}>
        {notes.map((note) => (
          <button
            key={note.id}
            type="button"
            className="reference-note"
            disabled={isTaken(note)}
            onClick={() => onSelect(note)}
          >
            <small>{formatNoteTime(note.createdAt, note.updatedAt)}</small>
            <NotePreview content={note.content} query={text} />
          </button>
        ))}
        <LoadingEmptyState
          isLoading={isFetching}
          isEmpty={data !== undefined && !isFetching && notes.length === 0}
          emptyMessage={t('no-notes-found')}
          isAbsolute={false}
        />
        {hasFailed && !isFetching && (
          <LoadFailure text={t('notes-not-loaded')} onRetry={() => (data ? fetchNextPage() : refetch())} />
        )}
      </ScrollArea>
    </div>
  )
}

/** Returns the notes that match the query, or the newest ones without a query. */
function useNotes(query: string) {
  const { note, search } = useApi()
  const paging = { getNextPageParam: ({ nextCursor }: { nextCursor?: string }) => nextCursor }
  const newest = useInfiniteQuery(note.list.infiniteQueryOptions({}, { ...paging, enabled: query === '' }))
  const found = useInfiniteQuery(
    search.notes.infiniteQueryOptions({ query }, { ...paging, enabled: query !== '' }),
  )
  return query ? found : newest
}
