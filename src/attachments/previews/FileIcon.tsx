import '../attachments.css'
import type { CSSProperties } from 'react'
import { getFileExtension } from '../../stores/files/fileKind.ts'
import { classes } from '../../ui/controls/classes.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { attachmentKind } from './attachmentKind.ts'

/** Office documents have the colours of their usual applications. */
const documents: [look: string, extensions: RegExp][] = [
  ['sheet', /^(xls[xm]?|ods|numbers|csv|tsv)$/],
  ['slides', /^(pptx?|odp|key)$/],
  ['document', /^(docx?|odt|rtf|pages)$/],
]

/** In pixels. The extension is unreadable below this size. */
const minSizeForText = 22

interface FileIconProps {
  /** File name or path. */
  path: string
  /** In pixels, two less on phones. */
  size?: number
  className?: string
  /** Still uploading. */
  isLoading?: boolean
}

/** A page icon in the colour of the file type. */
export function FileIcon({ path, size = 15, className, isLoading = false }: FileIconProps) {
  const extension = getFileExtension(path)?.toLowerCase() ?? ''
  const look =
    documents.find(([, extensions]) => extensions.test(extension))?.[0] ?? attachmentKind({ name: path })
  const style: CSSProperties & Record<'--size', string> = { '--size': `${size}px` }
  return (
    <span
      aria-hidden="true"
      className={classes('file-icon', className)}
      data-look={look}
      data-loading={isLoading || undefined}
      style={style}
    >
      <svg aria-hidden="true" viewBox="0 0 40 48">
        <path d="M7 0h19l14 14v27a7 7 0 0 1-7 7H7a7 7 0 0 1-7-7V7a7 7 0 0 1 7-7z" opacity="0.18" />
        <path d="M26 0l14 14H31a5 5 0 0 1-5-5z" opacity="0.55" />
        {extension && size >= minSizeForText && (
          <text x="20" y="36" textAnchor="middle">
            {extension.slice(0, 4)}
          </text>
        )}
      </svg>
      {isLoading && <Icon icon="tabler:cloud-upload" width={24} className="upload-mark" />}
    </span>
  )
}
