import { attachmentKind } from '../../attachments/previews/attachmentKind.ts'
import { FileIcon } from '../../attachments/previews/FileIcon.tsx'
import { ImageThumbnail } from '../../attachments/previews/ImageThumbnail.tsx'
import type { Attachment } from '../../contracts/files/resource.ts'
import { classes } from '../../ui/controls/classes.ts'

interface AttachmentThumbProps {
  item: Pick<Attachment, 'name' | 'mime' | 'path'>
  /** In pixels. */
  size: number
  className?: string
}

/** The thumbnail of a picture, or a file icon. */
export function AttachmentThumb({ item, size, className }: AttachmentThumbProps) {
  return (
    <span
      className={classes('inline-flex shrink-0 items-center justify-center', className)}
      style={{ width: size, height: size }}
    >
      {attachmentKind(item) === 'image' ? (
        <ImageThumbnail src={item.path} className="size-full rounded-md bg-hover object-cover" />
      ) : (
        <FileIcon path={item.path} size={Math.round(size * 0.7)} />
      )}
    </span>
  )
}
