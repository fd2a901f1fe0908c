import './review.css'
import { useQuery } from '@tanstack/react-query'
import { observer } from 'mobx-react-lite'
import { type ReactElement, useEffect, useState } from 'react'
import { NoteAttachmentList } from '../../attachments/NoteAttachmentList.tsx'
import { NoteType, toLegacyNote } from '../../contracts/notes/legacyNote.ts'
import type { Note } from '../../contracts/notes/note.ts'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { editNote } from '../../notes/card/editNote.ts'
import { changeTicks, offerUndo } from '../../notes/card/saveTicks.ts'
import { currentText } from '../../notes/card/unsavedTexts.ts'
import { changeWithMessage } from '../../notes/commands/changeNotes.ts'
import { archiveNotes, convertNotes, purgeNotes } from '../../notes/commands/noteEdits.ts'
import { FeedFailure } from '../../notes/list/FeedFailure.tsx'
import { isAttachmentReferenced } from '../../notes/noteText/noteImages.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { succeedsWithToast } from '../../stores/notes/runWithToast.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi, useApiClient } from '../../transport/api.tsx'
import { isNotFound } from '../../transport/isNotFound.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ScrollArea } from '../../ui/controls/scrollArea/ScrollArea.tsx'
import { TimeText } from '../../ui/controls/TimeText.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { CardStack } from './CardStack.tsx'
import { fireConfetti } from './fireConfetti.ts'
import { useReviewNotes } from './useReviewNotes.ts'

/** Brings older notes back, one card at a time. */
export function DailyReviewPage() {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const [isRandom, setRandom] = useState(false)
  const [index, setIndex] = useState(0)
  const review = useReviewNotes(isRandom)
  const { data: notes, isFetching, refetch, reset, remove } = review
  const top = Math.min(index, (notes?.length ?? 1) - 1)
  const current = notes?.[top]

  const isDone = !isRandom && notes?.length === 0
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs once, even if the window is resized
  useEffect(() => {
    if (isDone) fireConfetti(isWide)
  }, [isDone])

  function changeMode() {
    reset(!isRandom)
    setRandom(!isRandom)
    setIndex(0)
  }

  /** Somebody may have turned on before the answer: their card stays on top. */
  function leave(id: string) {
    const place = remove(id)
    setIndex((now) => (place >= 0 && place < now ? now - 1 : now))
  }

  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      <div className="review">
        <div className="flex items-center gap-2">
          <Button
            variant={isRandom ? 'primary' : undefined}
            aria-pressed={isRandom}
            startContent={<Icon icon="tabler:cards" width={16} />}
            onClick={changeMode}
          >
            {t('random-mode')}
          </Button>
          {isRandom && (
            <IconButton
              tooltip="another-sample"
              icon="fluent:arrow-sync-24-filled"
              size={20}
              containerSize={40}
              loading={isFetching}
              classNames={{ icon: 'transition-transform hover:rotate-180' }}
              onClick={() => {
                setIndex(0)
                void refetch()
              }}
            />
          )}
        </div>
        {!notes &&
          (review.isError ? (
            <FeedFailure isLoading={isFetching} onRetry={() => void refetch()} />
          ) : (
            <LoadingIcon size={28} />
          ))}
        {notes && notes.length > 0 && (
          <CardStack
            items={notes}
            index={top}
            onIndexChange={setIndex}
            card={(note) => <ReviewCard note={note} />}
          />
        )}
        {notes?.length === 0 && (
          <p className="flex items-center gap-2 font-bold">
            <Icon icon="hugeicons:coffee-02" width={24} />
            {t('congratulations-youve-reviewed-everything-today')}
          </p>
        )}
        {current && <ReviewActions note={current} isRandom={isRandom} onDone={() => leave(current.id)} />}
      </div>
    </ScrollArea>
  )
}

/** Notes that were deleted for good. Their cards stay for a moment, and would ask for them once more. */
const deleted = new Set<string>()

/** The note as it is by now: it may have been edited since the list was loaded. */
const useFreshNote = (note: Note) =>
  useQuery(
    useApi().note.get.queryOptions(
      { id: note.id },
      {
        initialData: note,
        initialDataUpdatedAt: 0,
        staleTime: 0,
        refetchOnWindowFocus: true,
        retry: false,
        enabled: () => !deleted.has(note.id),
      },
    ),
  )

const ReviewCard = observer(function ReviewCard({ note }: { note: Note }) {
  const { t } = useTranslation()
  const shown = toLegacyNote(useFreshNote(note).data)
  const content = currentText(shown)
  const isShort = shown.type === NoteType.QUENZO
  const files = shown.attachments.filter((file) => !isAttachmentReferenced(content, file))
  return (
    <article className="review-card">
      <header>
        <TimeText time={shown.createdAt} />
        <span data-kind={isShort ? 'short' : 'note'}>
          <Icon
            icon={isShort ? 'basil:lightning-solid' : 'solar:notes-minimalistic-bold-duotone'}
            width={12}
          />
          {t(isShort ? 'quenzo' : 'note')}
        </span>
      </header>
      <MarkdownRender
        content={content}
        onChange={(next, wasPartlyDone) => {
          if (wasPartlyDone) offerUndo(shown, [content, next])
          void changeTicks(shown, next)
        }}
      />
      <NoteAttachmentList files={files} documentContent={content} preview />
    </article>
  )
})

interface ReviewActionsProps {
  note: Note
  isRandom: boolean
  /** The note leaves the stack. */
  onDone: () => void
}

function ReviewActions({ note, isRandom, onDone }: ReviewActionsProps) {
  const { t } = useTranslation()
  const api = useApiClient()
  const { id } = note
  const { data, refetch } = useFreshNote(note)
  const legacy = toLegacyNote(data)
  const isShort = legacy.type === NoteType.QUENZO
  const markReviewed = () => api.review.markReviewed.mutate({ id })

  const actions: (ReviewAction & { isHidden?: boolean })[] = [
    {
      label: 'reviewed',
      icon: <Icon icon="ci:check-all" width={24} className="text-primary-text" />,
      isHidden: isRandom,
      async run() {
        if (await succeedsWithToast(markReviewed())) onDone()
      },
    },
    {
      label: isShort ? 'convert-to-note' : 'convert-to-quenzo',
      icon: <Icon icon="ri:exchange-2-line" width={20} />,
      async run() {
        if ((await convertNotes([legacy], changeWithMessage)).length === 0) return
        await succeedsWithToast(markReviewed(), { autoAlert: false })
        // Marked or not: on a card that stays, the same button would turn the note back.
        onDone()
      },
    },
    {
      label: 'edit',
      icon: <Icon icon="tabler:edit" width={20} />,
      async run() {
        editNote(legacy, '4xl')
      },
    },
    {
      label: 'archive',
      icon: <Icon icon="eva:archive-outline" width={20} />,
      async run() {
        if ((await archiveNotes([legacy], changeWithMessage)).length > 0) onDone()
      },
    },
    {
      label: 'delete-permanently',
      icon: <Icon icon="mingcute:delete-2-line" width={20} className="text-danger" />,
      async run() {
        const isConfirmed = await askToConfirm({
          title: t('confirm-to-delete'),
          content: t('this-operation-removes-the-associated-label-and-cannot-be-restored-please-confirm'),
          action: t('delete-permanently'),
        })
        if (!isConfirmed) return
        const latest = await refetch()
        // Another device may have written on: without an answer, nobody knows.
        if (latest.error && !isNotFound(latest.error)) {
          RootStore.Get(ToastPlugin).error(latest.error.message)
          return
        }
        if (latest.data?.version !== data.version) {
          RootStore.Get(ToastPlugin).error(t('note-was-changed'))
          return
        }
        deleted.add(id)
        if ((await purgeNotes([legacy], changeWithMessage)).length > 0) onDone()
        else deleted.delete(id)
      },
    },
  ]
  return (
    <div className="review-actions" data-about={id}>
      {actions.map(
        ({ isHidden, ...action }) => !isHidden && <ReviewButton key={action.label} noteId={id} {...action} />,
      )}
    </div>
  )
}

interface ReviewAction {
  label: string
  icon: ReactElement
  run: () => Promise<void>
}

/** People may turn on before the answer, and press it for the next note. */
function ReviewButton({ noteId, label, icon, run }: ReviewAction & { noteId: string }) {
  const [running, setRunning] = useState<readonly string[]>([])
  const start = async () => {
    setRunning((ids) => [...ids, noteId])
    await run().finally(() => setRunning((ids) => ids.filter((id) => id !== noteId)))
  }
  return (
    <IconButton
      tooltip={label}
      tooltipSide="top"
      icon={icon}
      containerSize={44}
      loading={running.includes(noteId)}
      onClick={start}
    />
  )
}
