import { useLayoutEffect, useRef } from 'react'
import { useLocation, useNavigationType } from 'react-router'
import type { LegacyNote } from '../../contracts/legacyNote.ts'
import { onDemand } from '../../ui/controls/onDemand.tsx'
import { QuenzoCard } from '../card/QuenzoCard.tsx'
import { feedLayout } from '../view/feedColumns.ts'
import { useWindowBand } from '../view/useWindowBand.ts'
import type { NoteViewSettings } from '../view/viewSettings.ts'
import { CardGrid } from './CardGrid.tsx'
import { rememberPlace, takePlace } from './readingPlace.ts'

/**
 * Brings people who go back to a list to where they left it. It stands before the cards: those that are drawn first are
 * then the ones that the reader will see.
 */
function ReadersReturn() {
  const place = useRef<HTMLSpanElement>(null)
  const isReturn = useNavigationType() === 'POP'
  const { key, pathname, search } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: each visit has a key of its own, also to the same list
  useLayoutEffect(() => {
    const area = place.current?.closest('.scroll-area')
    const address = pathname + search
    const top = takePlace(address, isReturn)
    if (top !== undefined) area?.scrollTo({ top, behavior: 'instant' })
    return () => {
      if (area) rememberPlace(area.scrollTop, address)
    }
  }, [key, pathname, search])
  return <span ref={place} hidden />
}

const Timeline = onDemand(async () => (await import('../timeline/Timeline.tsx')).Timeline)

interface FeedCardsProps {
  notes: readonly LegacyNote[]
  settings: NoteViewSettings
  /** Pixels between the cards. */
  gap: number
  /** The list holds notes alone, no short ones. */
  isNoteList: boolean
}

/** One for all: another each time would have the whole timeline drawn again. */
const readersReturn = <ReadersReturn />

const drawCard = (note: LegacyNote) => <QuenzoCard quenzoItem={note} />
const drawWithoutCover = (note: LegacyNote) => <QuenzoCard quenzoItem={note} showAutoArticleCover={false} />
const drawArticle = (note: LegacyNote) => <QuenzoCard quenzoItem={note} forceBlog equalHeight />
const drawBareArticle = (note: LegacyNote) => (
  <QuenzoCard quenzoItem={note} forceBlog equalHeight showAutoArticleCover={false} />
)

/** The cards of a list, the way its reader wants them. */
export function FeedCards({ notes, settings, gap, isNoteList }: FeedCardsProps) {
  const layout = feedLayout(settings, useWindowBand())
  switch (layout.kind) {
    case 'timeline':
      return (
        <Timeline
          notes={notes}
          grouping={layout.grouping}
          sortField={settings.isOrderByCreateTime ? 'createdAt' : 'updatedAt'}
          gap={gap}
          hasNavigator={settings.showTimelineNavigator}
          card={drawCard}
        >
          {/* Inside: before the code of the timeline is there, nothing is as long as the list. */}
          {readersReturn}
        </Timeline>
      )
    case 'articles':
      return (
        <>
          {readersReturn}
          <CardGrid
            notes={notes}
            columns={layout.columns}
            gap={gap}
            cardHeight={settings.articleCardHeight}
            card={settings.showAutoArticleCover ? drawArticle : drawBareArticle}
          />
        </>
      )
    case 'masonry':
      return (
        <>
          {readersReturn}
          <CardGrid
            notes={notes}
            columns={layout.columns}
            gap={gap}
            card={isNoteList ? drawWithoutCover : drawCard}
          />
        </>
      )
  }
}
