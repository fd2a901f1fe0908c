import { useMemo } from 'react'
import { AttachmentRender } from './AttachmentRender.tsx'
import { sortLike } from './fileOrder.ts'
import { type StoredAttachment, toEditorFiles } from './toEditorFiles.ts'

interface NoteAttachmentListProps<Attachment extends StoredAttachment> {
  files: readonly Attachment[]
  /** Read-only. */
  preview?: boolean
  /** The maximum number of images in a row. */
  columns?: number
  onReorder?: (files: Attachment[]) => void
  /** The note's Markdown. */
  documentContent?: string
}

/** The files of a stored note. */
export function NoteAttachmentList<Attachment extends StoredAttachment>({
  files,
  onReorder,
  documentContent = '',
  ...rest
}: NoteAttachmentListProps<Attachment>) {
  const shown = useMemo(() => toEditorFiles(files, documentContent), [files, documentContent])
  if (files.length === 0) return null
  return (
    <AttachmentRender {...rest} files={shown} onReorder={(order) => onReorder?.(sortLike(files, order))} />
  )
}
