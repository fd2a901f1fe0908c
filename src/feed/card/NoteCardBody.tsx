import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { MarkdownRender } from '../../markdown/view/MarkdownRender.tsx'
import { onDemand } from '../../ui/controls/onDemand.tsx'
import { isAttachmentReferenced } from '../noteText/isAttachmentReferenced.ts'
import type { CardNote } from './cardNote.ts'
import { FoldButton } from './FoldButton.tsx'
import { changeTicks, currentText } from './unsavedTexts.ts'
import { useFold } from './useFold.ts'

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
