import { useMemo } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { QuenzoCard } from '../../notes/card/QuenzoCard.tsx'
import { CardGrid } from '../../notes/list/CardGrid.tsx'
import { feedLayout, useWindowBand } from '../../notes/view/feedLayout.ts'
import type { NoteViewSettings } from '../../notes/view/viewSettings.ts'
import { onDemand } from '../../ui/onDemand.tsx'
import { ScrollRestoration } from './ScrollRestoration.tsx'

const Timeline = onDemand(async () => (await import('../timeline/Timeline.tsx')).Timeline)

interface FeedCardsProps {
  notes: readonly LegacyNote[]
  settings: NoteViewSettings
  /** Pixels between the cards. */
  gap: number
  /** Further pages load as people read on. */
  hasMore: boolean
  /** The list of long notes, which has no generated covers outside the article layout. */
  isNoteList: boolean
}

/** Constant elements and functions: new ones would re-render the whole timeline. */
const scrollRestoration = <ScrollRestoration />

const renderCard = (note: LegacyNote) => <QuenzoCard quenzoItem={note} />
const renderWithoutCover = (note: LegacyNote) => <QuenzoCard quenzoItem={note} showAutoArticleCover={false} />
const renderArticle = (note: LegacyNote) => <QuenzoCard quenzoItem={note} forceBlog equalHeight />
const renderArticleWithoutCover = (note: LegacyNote) => (
  <QuenzoCard quenzoItem={note} forceBlog equalHeight showAutoArticleCover={false} />
)

/** The cards of a list in the layout that its settings ask for. */
export function FeedCards({ notes, settings, gap, hasMore, isNoteList }: FeedCardsProps) {
  const layout = feedLayout(settings, useWindowBand())
  const pinnedFirst = useMemo(
    () => [...notes.filter(({ isTop }) => isTop), ...notes.filter(({ isTop }) => !isTop)],
    [notes],
  )
  switch (layout.kind) {
    case 'timeline':
      return (
        <Timeline
          notes={notes}
          grouping={layout.grouping}
          sortField={settings.isOrderByCreateTime ? 'createdAt' : 'updatedAt'}
          gap={gap}
          hasMore={hasMore}
          hasNavigator={settings.showTimelineNavigator}
          card={renderCard}
        >
          {/* Inside: until the code of the timeline has loaded, the page is too short to scroll. */}
          {scrollRestoration}
        </Timeline>
      )
    case 'articles':
      return (
        <>
          {scrollRestoration}
          <CardGrid
            notes={pinnedFirst}
            columns={layout.columns}
            gap={gap}
            cardHeight={settings.articleCardHeight}
            card={settings.showAutoArticleCover ? renderArticle : renderArticleWithoutCover}
          />
        </>
      )
    case 'masonry':
      return (
        <>
          {scrollRestoration}
          <CardGrid
            notes={pinnedFirst}
            columns={layout.columns}
            gap={gap}
            hasMore={hasMore}
            card={isNoteList ? renderWithoutCover : renderCard}
          />
        </>
      )
  }
}
