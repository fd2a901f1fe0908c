import { memo } from 'react'
import { NoteAttachmentList } from '../../attachments/NoteAttachmentList.tsx'
import type { Note } from '../../contracts/notes/note.ts'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { isAttachmentReferenced } from '../../notes/noteText/noteImages.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { useGradualText } from './useGradualText.ts'

interface WalkArticleProps {
  note: Note
  /** For a full page instead of a card. */
  expanded?: boolean
}

/** What a note says and shows. Memoized, as rendering its text is the most expensive part of a card. */
export const WalkArticle = memo(function WalkArticle({ note, expanded = false }: WalkArticleProps) {
  const { t } = useTranslation()
  const { content, attachments } = note
  const text = useGradualText(content)
  const files = attachments
    .filter((file) => !isAttachmentReferenced(content, file))
    .map(({ metadata = null, ...file }) => ({ ...file, metadata, type: file.mime }))
  if (!content.trim() && files.length === 0) return <p className="walk-blank">{t('note-without-text')}</p>
  return (
    <>
      <MarkdownRender content={text} largeSpacing={expanded} />
      {files.length > 0 && (
        // biome-ignore lint/a11y: not a control: it keeps presses on the files from the card around them
        <div className="walk-files" data-walk-files onClick={stopPropagation} onDoubleClick={stopPropagation}>
          <NoteAttachmentList files={files} documentContent={content} preview />
        </div>
      )}
    </>
  )
})
