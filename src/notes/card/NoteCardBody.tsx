import { observer } from 'mobx-react-lite'
import { type RefObject, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { createUnloadSwitch } from '../../platform/askBeforeUnload.ts'
import { keepTrying } from '../../platform/keepTrying.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { isAttachmentReferenced } from '../noteText/noteImages.ts'
import { scrolledPast, scrollerOf } from '../slots/useFieldView.ts'
import type { CardNote } from './cardNote.ts'
import { currentText, unsavedTexts } from './unsavedTexts.ts'

const NoteAttachmentList = onDemand(
  async () => (await import('../../attachments/NoteAttachmentList.tsx')).NoteAttachmentList,
)

const askBeforeUnload = createUnloadSwitch()

let code: Promise<typeof import('./saveTicks.ts')> | undefined

/** Shows the tick at once: the code that saves it comes soon after the first notes, or once there is a connection. */
async function changeTicks(note: CardNote, ticked: string, wasPartlyDone: boolean) {
  const before = currentText(note)
  unsavedTexts.set(note.id, ticked)
  askBeforeUnload(true)
  code ??= keepTrying(() => import('./saveTicks.ts'))
  const ticks = await code
  askBeforeUnload(false)
  if (wasPartlyDone) ticks.offerUndo(note, [before, ticked])
  return ticks.changeTicks(note, ticked, before)
}

interface NoteCardBodyProps {
  quenzoItem: CardNote
  isShareMode: boolean
  /** Shows the full text with more spacing. */
  isExpanded: boolean
}

/** A note's text, collapsed if long, and the attachments that the text does not show itself. */
export const NoteCardBody = observer(function NoteCardBody(props: NoteCardBodyProps) {
  const { quenzoItem, isShareMode, isExpanded } = props
  const { id, isFoldable, isOnItsWay, attachments } = quenzoItem
  const text = useRef<HTMLDivElement>(null)
  const { isFolded, hasMore, toggle } = useFold(text, id, isFoldable && !isExpanded)
  const content = currentText(quenzoItem)
  const files = attachments.filter((file) => !isAttachmentReferenced(content, file))
  return (
    <>
      <div
        className="note-card-fold"
        data-folded={isFolded || undefined}
        onScroll={({ currentTarget }) => {
          if (isFolded) expandInPlace(currentTarget, toggle)
        }}
      >
        <div ref={text}>
          <MarkdownRender
            content={content}
            isShareMode={isShareMode || isOnItsWay}
            largeSpacing={isShareMode || isExpanded}
            onChange={(...next) => void changeTicks(quenzoItem, ...next)}
          />
          {files.length > 0 && (
            <div className="mt-2">
              <NoteAttachmentList files={files} documentContent={content} preview />
            </div>
          )}
        </div>
      </div>
      {hasMore && <FoldButton isOpen={!isFolded} onPress={toggle} />}
    </>
  )
})

/** Tab or the browser's search has led to hidden text. It stays where it is, and the beginning is within reach. */
function expandInPlace(fold: HTMLElement, expand: () => void) {
  const top = fold.scrollTop
  // The browser would restore it once the text is collapsed again, and that would expand it.
  fold.scrollTop = 0
  flushSync(expand)
  scrollerOf(fold)?.scrollBy({ top, behavior: 'instant' })
  // This ended the browser's own scrolling to a link, and a list makes room for the grown card only a moment later.
  window.setTimeout(() => {
    const focused = document.activeElement
    if (fold.contains(focused)) focused?.scrollIntoView({ block: 'nearest', behavior: 'instant' })
  }, 50)
}

interface FoldButtonProps {
  isOpen: boolean
  onPress: () => void
}

function FoldButton({ isOpen, onPress }: FoldButtonProps) {
  const { t } = useTranslation()
  return (
    <div className="note-card-fold-button">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={(event) => {
          event.stopPropagation()
          onPress()
        }}
      >
        {t(isOpen ? 'collapse' : 'show-more')}
        <IconlyFlatIcon name={isOpen ? 'chevron-up' : 'chevron-down'} width={14} />
      </button>
    </div>
  )
}

/** Ids of expanded notes, which must still be expanded when their cards mount again. */
const expandedIds = new Set<string>()

/** Collapses a text. Whether any of it is hidden depends on its rendered height, not on its length. */
function useFold(text: RefObject<HTMLElement | null>, noteId: string, isFoldable: boolean) {
  const [isOpen, setOpen] = useState(() => expandedIds.has(noteId))
  const [hasMore, setMore] = useState(isOpen)

  useEffect(() => {
    const element = text.current
    if (!isFoldable || isOpen || !element) return
    // The box itself still has its full height when it starts to collapse.
    const limit = () => Number.parseFloat(getComputedStyle(element).getPropertyValue('--fold-limit'))
    const observer = new ResizeObserver(() => setMore(element.offsetHeight > limit() + 1))
    observer.observe(element)
    return () => observer.disconnect()
  }, [text, isFoldable, isOpen])

  function toggle() {
    const card = text.current?.closest('article')
    const area = card && scrollerOf(card)
    // Collapsing a long text from its end would move the card out of view.
    if (isOpen && area && scrolledPast(card, area) > 0) card.scrollIntoView({ behavior: 'instant' })
    setOpen(!isOpen)
  }

  if (!isFoldable && isOpen) setOpen(false)
  if (isOpen) expandedIds.add(noteId)
  // The note's own page shows all of it, and must not collapse its card.
  else if (isFoldable) expandedIds.delete(noteId)
  return { isFolded: isFoldable && !isOpen, hasMore: isFoldable && hasMore, toggle }
}
