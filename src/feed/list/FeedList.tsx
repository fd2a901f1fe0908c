import { type CSSProperties, type RefObject, useEffect, useRef, useState } from 'react'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import type { NoteListKey } from '../../stores/frame/noteListPaths.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/Button.tsx'
import { LoadingIcon } from '../../ui/controls/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { clamp } from '../view/clamp.ts'
import type { NoteViewSettings } from '../view/viewSettings.ts'
import { FeedCards } from './FeedCards.tsx'
import { type ReadList, undisturbed } from './undisturbed.ts'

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

interface FeedEndProps {
  count: number
  /** There are further notes, which load by themselves. */
  hasMore: boolean
  /** They could not be loaded. */
  hasFailed: boolean
  onRetry: () => void
}

/** What stands below the last note. */
function FeedEnd({ count, hasMore, hasFailed, onRetry }: FeedEndProps) {
  const { t } = useTranslation()
  if (hasFailed) {
    return (
      <Button size="sm" className="feed-end" onClick={onRetry}>
        {t('retry')}
      </Button>
    )
  }
  return (
    <p className="feed-end">
      {hasMore ? <LoadingIcon /> : t('all-notes-have-been-loaded', { items: count })}
    </p>
  )
}

/** How far from the top somebody reads on and does not wait for what is new, in pixels. */
const readingOn = 200

const asItIs = (notes: readonly LegacyNote[]): ReadList<LegacyNote> => ({ shown: notes, gone: new Set() })

/** Keeps new notes and a new order back until the reader returns to the top: all cards would change their column. */
function useUndisturbed(content: RefObject<HTMLElement | null>, notes: readonly LegacyNote[]) {
  const [isReading, setReading] = useState(false)
  const [{ known, list }, setList] = useState({ known: notes, list: asItIs(notes) })
  if (known !== notes || (!isReading && list.shown !== notes)) {
    setList({ known: notes, list: isReading ? undisturbed(list, notes) : asItIs(notes) })
  }

  useEffect(() => {
    const area = content.current?.closest('.scroll-area')
    if (!area) return
    const look = () => setReading(area.scrollTop > readingOn)
    area.addEventListener('scroll', look, { passive: true })
    return () => area.removeEventListener('scroll', look)
  }, [content])
  return list.shown
}
