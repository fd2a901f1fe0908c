import { observer } from 'mobx-react-lite'
import { useCallback, useMemo, useState } from 'react'
import type { LegacyNote } from '../../contracts/notes/legacyNote.ts'
import { isForeignNote } from '../../notes/card/isForeignNote.ts'
import { clamp } from '../../platform/clamp.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { formatList } from '../../texts/formatList.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { useFollowedSites } from './useFollowedSites.ts'
import type { useHubNotes } from './useHubNotes.ts'

const CardGrid = onDemand(async () => (await import('../../notes/list/CardGrid.tsx')).CardGrid)
const QuenzoCard = onDemand(async () => (await import('../../notes/card/QuenzoCard.tsx')).QuenzoCard)

interface HubNotesProps {
  list: ReturnType<typeof useHubNotes>
  /** Shows all notes as articles. */
  forceBlog: boolean
}

/** Public notes as cards. Only the user's own can be edited. */
export const HubNotes = observer(function HubNotes({ list, forceBlog }: HubNotesProps) {
  const { t } = useTranslation()
  const [columns, container] = useColumns()
  const userId = RootStore.Get(UserStore).id
  const { data, isFetching, fetchNextPage, refetch } = list
  const hasFailed = data ? list.isFetchNextPageError : list.isError
  // What is published while people read moves notes to the next page, and they come again.
  const notes = useMemo(() => {
    const found = data?.pages.flatMap((page) => page.notes) ?? []
    return [...new Map(found.map((note) => [note.id, note])).values()]
  }, [data])
  const { data: sites = [] } = useFollowedSites()
  const failed = sites.filter(({ siteUrl }) => data?.pages.at(-1)?.failed.includes(siteUrl))
  // Stable, or every new page would re-render all cards.
  const card = useCallback(
    (note: LegacyNote) => (
      <QuenzoCard
        quenzoItem={note}
        account={note.account ?? undefined}
        isShareMode={isForeignNote(note, userId)}
        forceBlog={forceBlog}
      />
    ),
    [userId, forceBlog],
  )
  return (
    <div ref={container}>
      <LoadingEmptyState
        isLoading={isFetching}
        isEmpty={notes.length === 0 && !isFetching && !hasFailed}
        emptyMessage={t('no-public-notes')}
        isAbsolute={false}
      />
      <CardGrid notes={notes} columns={columns} gap={gap} card={card} />
      {failed.length > 0 && !isFetching && (
        <div className="hub-failure">
          <p role="alert">
            {t('sites-not-loaded', { names: formatList(failed.map(({ siteName }) => siteName)) })}
          </p>
          <Button onClick={() => void refetch()}>{t('retry')}</Button>
        </div>
      )}
      {hasFailed && !isFetching && (
        <div className="hub-failure">
          <p role="alert">{t('site-not-loaded')}</p>
          <Button onClick={() => void (data ? fetchNextPage() : refetch())}>{t('retry')}</Button>
        </div>
      )}
    </div>
  )
})

/** Pixels. Narrower cards break dates and numbers. */
const narrowestCard = 240
const gap = 12

/** As many columns as fit into the list, whose width also depends on what stands beside it. */
function useColumns() {
  const [columns, setColumns] = useState(1)
  const list = useCallback((element: HTMLElement | null) => {
    if (!element) return
    const watch = new ResizeObserver(([entry]) => {
      const width = entry?.contentRect.width ?? 0
      setColumns(clamp(Math.floor((width + gap) / (narrowestCard + gap)), 1, 3))
    })
    watch.observe(element)
    return () => watch.disconnect()
  }, [])
  return [columns, list] as const
}
