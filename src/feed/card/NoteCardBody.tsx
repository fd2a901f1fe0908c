import { observer } from 'mobx-react-lite'
import { type RefObject, useEffect, useRef, useState } from 'react'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { onDemand } from '../../ui/controls/onDemand.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { isAttachmentReferenced } from '../noteText/isAttachmentReferenced.ts'
import { scrolledPast, scrollerOf } from '../slots/useFieldView.ts'
import type { CardNote } from './cardNote.ts'
import { changeTicks, currentText } from './unsavedTexts.ts'

const NoteAttachmentList = onDemand(
  async () => (await import('../../attachments/NoteAttachmentList.tsx')).NoteAttachmentList,
)

interface NoteCardBodyProps {
  quenzoItem: CardNote
  isShareMode: boolean
  /** All of it shows, with more room. */
  isExpanded: boolean
}

/** A note's text and the files that it does not show itself. A long one folds. */
export const NoteCardBody = observer(function NoteCardBody(props: NoteCardBodyProps) {
  const { quenzoItem, isShareMode, isExpanded } = props
  const { id, isFoldable, attachments } = quenzoItem
  const text = useRef<HTMLDivElement>(null)
  const { isFolded, hasMore, toggle } = useFold(text, id, isFoldable && !isExpanded)
  const content = currentText(quenzoItem)
  const files = attachments.filter((file) => !isAttachmentReferenced(content, file))
  return (
    <>
      <div className="note-card-fold" data-folded={isFolded || undefined}>
        <div ref={text}>
          <MarkdownRender
            content={content}
            isShareMode={isShareMode}
            largeSpacing={isShareMode || isExpanded}
            onChange={(next) => void changeTicks(quenzoItem, next)}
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

interface FoldButtonProps {
  isOpen: boolean
  onPress: () => void
}

/** Shows the rest of a folded text, or folds it again. */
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

/** The notes that somebody has unfolded: they must be so still when people scroll back to them. */
const unfolded = new Set<string>()

/**
 * Folds a text into the box around it, and says whether there is more of it: that depends on its lines and pictures,
 * not on its length.
 */
function useFold(text: RefObject<HTMLElement | null>, noteId: string, isFoldable: boolean) {
  const [isOpen, setOpen] = useState(() => unfolded.has(noteId))
  const [hasMore, setMore] = useState(isOpen)

  useEffect(() => {
    const element = text.current
    if (!isFoldable || isOpen || !element) return
    // Not the height of the box: that is still all of the text when it begins to close.
    const limit = () => Number.parseFloat(getComputedStyle(element).getPropertyValue('--fold-limit'))
    const sizes = new ResizeObserver(() => setMore(element.offsetHeight > limit() + 1))
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [text, isFoldable, isOpen])

  function toggle() {
    const card = text.current?.closest('article')
    const area = card && scrollerOf(card)
    // Folded from its end, a long one would leave the screen.
    if (isOpen && area && scrolledPast(card, area) > 0) card.scrollIntoView({ behavior: 'instant' })
    setOpen(!isOpen)
  }

  if (!isFoldable && isOpen) setOpen(false)
  if (isOpen) unfolded.add(noteId)
  else unfolded.delete(noteId)
  return { isFolded: isFoldable && !isOpen, hasMore: isFoldable && hasMore, toggle }
}
