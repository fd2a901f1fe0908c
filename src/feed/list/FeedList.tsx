import { type CSSProperties, useRef } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import type { NoteListKey } from '../../stores/frame/noteListPaths.ts'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { clamp } from '../view/clamp.ts'
import type { NoteViewSettings } from '../view/viewSettings.ts'
import { FeedCards } from './FeedCards.tsx'
import { FeedEnd } from './FeedEnd.tsx'
import { useUndisturbed } from './useUndisturbed.ts'

interface FeedListProps {
  list: NoteListKey
  notes: readonly LegacyNote[]
  settings: NoteViewSettings
  hasMore: boolean
  /** Some of its notes are loading: to ask for more would cancel that. */
  isFetching: boolean
  /** The next notes could not be loaded. */
  hasFailed: boolean
  onMore: () => void
  onRefresh: () => Promise<unknown>
}

/** A list of notes that scrolls, and loads on before its reader gets to the end. */
export function FeedList(props: FeedListProps) {
  const { list, notes, settings, hasMore, isFetching, hasFailed, onMore, onRefresh } = props
  const content = useRef<HTMLDivElement>(null)
  const shown = useUndisturbed(content, notes)
  const gap = clamp(settings.cardGap, 4, 24)
  const style: CSSProperties & Record<'--card-gap', string> = {
    '--card-gap': `${gap}px`,
    maxWidth: settings.maxHomePageWidth || undefined,
  }
  return (
    <ScrollArea
      className="h-full"
      fixMobileTopBar
      onBottom={hasMore && !isFetching && !hasFailed ? onMore : undefined}
      onRefresh={onRefresh}
    >
      <div
        ref={content}
        className="feed-content"
        style={style}
        data-under-bar={list === 'quenzo' || undefined}
      >
        <FeedCards notes={shown} settings={settings} gap={gap} isNoteList={list === 'notes'} />
        <FeedEnd count={notes.length} hasMore={hasMore} hasFailed={hasFailed} onRetry={onMore} />
      </div>
    </ScrollArea>
  )
}
