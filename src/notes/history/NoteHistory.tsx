import './history.css'
import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import { replaceOutsideCode } from '../../contracts/notes/outsideCode.ts'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { readableText } from '../../markdown/text/readableText.ts'
import { clamp } from '../../platform/clamp.ts'
import { inlineKey } from '../../platform/inlinePosition.ts'
import { succeedsWithToast } from '../../stores/notes/runWithToast.ts'
import { useCloseDialog } from '../../stores/useCloseDialog.ts'
import { formatDay } from '../../texts/dates/formatDay.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { useLeaveWithPage } from '../../ui/controls/back/useLeaveWithPage.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { Switch } from '../../ui/controls/fields/Switch.tsx'
import { LoadingEmptyState } from '../../ui/controls/loading/LoadingEmptyState.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { LabelWithTip } from '../../ui/settings/LabelWithTip.tsx'
import { FeedFailure } from '../list/FeedFailure.tsx'
import { HistoryDiffView } from './HistoryDiffView.tsx'
import { changesOf, currentVersion, type ShownVersion } from './noteVersions.ts'
import { restoreNoteVersion } from './restoreNoteVersion.ts'

/** Pictures with a width are tags. Without their addresses, nothing would show that one was replaced. */
const sizedPicture = /<img src="([^"]*)"[^<>]*>/g

const textOf = ({ content }: ShownVersion) =>
  readableText(replaceOutsideCode(content, sizedPicture, ([, address]) => `![](${address})`))

/** What a note has said before: the live text, then its earlier versions, newest first. */
export function NoteHistory({ noteId }: { noteId: string }) {
  const { t } = useTranslation()
  const closeDialog = useCloseDialog()
  useLeaveWithPage(closeDialog)
  const { versions, listed, total, isLoading, isError, retry, more } = useVersions(noteId)
  // Not its place in the list: another device may write in the note meanwhile.
  const [chosen, setChosen] = useState<number>()
  const index = Math.max(
    0,
    versions.findIndex(({ version, isCurrent }) => !isCurrent && version === chosen),
  )
  const [showsChanges, setShowsChanges] = useState(true)
  const [isRestoring, setRestoring] = useState(false)
  const [shown, older] = [versions[index], versions[index + 1]]
  const hasChanges = shown && older ? Object.values(changesOf(shown, older)).includes(true) : false
  function show(place: number) {
    setChosen(versions[place]?.isCurrent ? undefined : versions[place]?.version)
    if (place === listed - 1) more.load?.()
  }
  const step = (by: number) => show(clamp(index + by, 0, Math.max(0, listed - 1)))
  useArrowKeys(step)

  async function restore() {
    if (!shown || shown.isCurrent) return
    setRestoring(true)
    const isRestored = await succeedsWithToast(restoreNoteVersion(noteId, shown.version))
    setRestoring(false)
    if (isRestored) closeDialog()
  }

  return (
    <div className="note-history">
      <header>
        <Button
          variant="ghost"
          startContent={<Icon icon="tabler:arrow-left" width={18} />}
          onClick={closeDialog}
        >
          <span className="max-sm:sr-only">{t('back')}</span>
        </Button>
        <span className="note-history-count">
          {t('history-edit-record')} {total > 0 ? index + 1 : 0}/{total}
        </span>
        <Button
          size="icon"
          aria-label={t('history-previous')}
          title={t('history-previous')}
          disabled={index === 0}
          onClick={() => step(-1)}
        >
          <Icon icon="tabler:chevron-left" width={18} />
        </Button>
        <Button
          size="icon"
          aria-label={t('history-next')}
          title={t('history-next')}
          disabled={index >= listed - 1}
          onClick={() => step(1)}
        >
          <Icon icon="tabler:chevron-right" width={18} />
        </Button>
        <AsyncButton
          variant="primary"
          isLoading={isRestoring}
          disabled={!shown || shown.isCurrent === true}
          onClick={restore}
        >
          {t('history-restore-record')}
        </AsyncButton>
      </header>
      <div className="note-history-body">
        <main>
          {isError && <FeedFailure isLoading={isLoading} onRetry={retry} />}
          {!isError && !shown && <LoadingEmptyState isLoading={isLoading} isEmpty={!isLoading} />}
          {shown && (
            <article>
              {shown.title && <h1 dir="auto">{shown.title}</h1>}
              {showsChanges && older ? (
                <HistoryDiffView before={textOf(older)} after={textOf(shown)} />
              ) : (
                <MarkdownRender content={shown.content} />
              )}
              <p className="text-muted text-sm">
                {shown.tagPaths.map((path) => (
                  <bdi key={path}>#{path} </bdi>
                ))}
              </p>
            </article>
          )}
        </main>
        <aside>
          <h2>
            <LabelWithTip content={t('history-edit-history')} toolTipContent={t('history-keeps-current')} />
          </h2>
          <p className="px-4 pb-2 text-muted text-xs">{t('history-recent')}</p>
          <ScrollArea onBottom={more.load}>
            <ol>
              {versions.slice(0, listed).map((version, place) => (
                <VersionRow
                  key={version.isCurrent ? 'current' : version.version}
                  version={version}
                  older={versions[place + 1]}
                  isShown={place === index}
                  onShow={() => show(place)}
                />
              ))}
            </ol>
            {more.isLoading && <LoadingIcon className="flex justify-center p-2" />}
            {more.retry && <FeedFailure isLoading={false} onRetry={more.retry} />}
          </ScrollArea>
          <footer>
            <Switch
              label={t('history-show-changes')}
              isOn={showsChanges}
              disabled={!hasChanges}
              onChange={setShowsChanges}
            />
          </footer>
        </aside>
      </div>
    </div>
  )
}

interface VersionRowProps {
  version: ShownVersion
  older: ShownVersion | undefined
  isShown: boolean
  onShow: () => void
}

function VersionRow({ version, older, isShown, onShow }: VersionRowProps) {
  const { t } = useTranslation()
  const changes = changesOf(version, older)
  return (
    <li>
      <button type="button" aria-current={isShown || undefined} onClick={onShow}>
        <span className="flex items-center justify-between gap-2 font-medium">
          {formatDay(new Date(version.createdAt), 'dayAndTime')}
          {version.isCurrent && <span className="history-badge">{t('history-current')}</span>}
        </span>
        {changes.content && <span>{t('history-content-updated')}</span>}
        {changes.title && <span>{t('history-title-updated')}</span>}
        <span>
          {t('version')} {version.version}
        </span>
      </button>
    </li>
  )
}

function useVersions(noteId: string) {
  const { note } = useApi()
  const service = useApiClient()
  const live = useQuery(note.get.queryOptions({ id: noteId }))
  const count = live.data?.historyCount ?? 0
  const history = useInfiniteQuery({
    queryKey: [...note.history.pathKey(), noteId],
    queryFn: ({ pageParam }) => service.note.history.query({ id: noteId, before: pageParam || undefined }),
    initialPageParam: 0,
    getNextPageParam: (page, pages) => (pages.flat().length < count ? page.at(-1)?.version : undefined),
    gcTime: 0,
    staleTime: 0,
  })
  const { hasNextPage, isFetching, isFetchingNextPage, isFetchNextPageError, refetch } = history
  const liveVersion = live.data?.version
  const lastVersion = useRef(liveVersion)
  useEffect(() => {
    // Another device has written in the note: what was current is now the first of the earlier versions.
    if (lastVersion.current !== undefined && lastVersion.current !== liveVersion) void refetch()
    lastVersion.current = liveVersion
  }, [liveVersion, refetch])
  const isLoaded = live.data !== undefined && history.data !== undefined
  const versions: ShownVersion[] = isLoaded
    ? [currentVersion(toLegacyNote(live.data)), ...history.data.pages.flat()]
    : []
  const load = () => void history.fetchNextPage()
  return {
    versions,
    /** How many of them can be shown. What the last one changed is unknown before the next one is loaded. */
    listed: hasNextPage ? versions.length - 1 : versions.length,
    total: hasNextPage ? count + 1 : versions.length,
    isLoading: live.isFetching || isFetching,
    isError: !isLoaded && (live.isError || history.isError),
    retry: () => void Promise.all([live.refetch(), history.refetch()]),
    /** For the older versions: long ones come a few at a time. */
    more: {
      load: hasNextPage && !isFetching && !isFetchNextPageError ? load : undefined,
      isLoading: isFetchingNextPage,
      retry: isFetchNextPageError && !isFetching ? load : undefined,
    },
  }
}

/** Back along the line leads to the newer version, as in the list from top to bottom. */
function useArrowKeys(step: (by: number) => void) {
  const onKey = useEffectEvent(({ key, altKey, ctrlKey, metaKey }: KeyboardEvent) => {
    if (altKey || ctrlKey || metaKey) return
    if (inlineKey(key) === 'ArrowLeft') step(-1)
    if (inlineKey(key) === 'ArrowRight') step(1)
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => onKey(event)
    // The dialog around it keeps arrow keys to itself.
    window.addEventListener('keydown', listener, { capture: true })
    return () => window.removeEventListener('keydown', listener, { capture: true })
  }, [])
}
