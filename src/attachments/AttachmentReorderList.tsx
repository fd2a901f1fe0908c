import { type CSSProperties, type KeyboardEvent, type ReactNode, useRef } from 'react'
import { inlineKey } from '../platform/inlinePosition.ts'
import type { FileKind } from '../stores/files/fileKind.ts'
import { moveRow } from '../ui/sortable/rowOrder.ts'
import { RowAnnouncement, RowDrag } from '../ui/sortable/rowParts.tsx'
import { useRowDrag } from '../ui/sortable/useRowDrag.ts'
import type { ComposerFile } from './ComposerFile.ts'
import { reorderAmong } from './fileOrder.ts'

interface AttachmentReorderListProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** The kind of files to display. */
  type: FileKind
  /** Read-only. */
  preview?: boolean
  className?: string
  style?: CSSProperties
  renderItem: (file: ComposerFile) => ReactNode
  /** Called with all files in their new order, which is saved with the note. */
  onReorder?: (files: ComposerFile[]) => void
}

const steps = new Map<string, -1 | 1>([
  ['ArrowLeft', -1],
  ['ArrowRight', 1],
])

/** Returns the files by unique keys, since a draft can contain a file twice. */
function byKey(files: readonly ComposerFile[]): Map<string, ComposerFile> {
  const keyed = new Map<string, ComposerFile>()
  for (const file of files)
    keyed.set(keyed.has(file.preview) ? `${file.preview} ${keyed.size}` : file.preview, file)
  return keyed
}

/** The files of one kind, which can be reordered in the composer. */
export function AttachmentReorderList({
  files,
  type,
  preview = false,
  className,
  style,
  renderItem,
  onReorder,
}: AttachmentReorderListProps) {
  const list = useRef<HTMLUListElement>(null)
  const shown = byKey(files.filter(({ previewType }) => previewType === type))
  const keys = [...shown.keys()]
  const { rowProps, step, moved, ...drag } = useRowDrag({
    siblingsOf: () => keys,
    onMove: (move) => {
      const reordered = moveRow(keys, move).flatMap((key) => shown.get(key) ?? [])
      onReorder?.(reorderAmong(files, reordered))
    },
  })
  const moveByKey = (event: KeyboardEvent, key: string) => {
    const by = event.altKey && steps.get(inlineKey(event.key))
    if (!by) return
    event.preventDefault()
    step(key, by)
  }

  if (shown.size === 0) return null
  return (
    <>
      <ul ref={list} className={className} style={style}>
        {Array.from(shown, ([key, file]) => (
          <li key={key} {...(!preview && { ...rowProps(key), onKeyDown: (event) => moveByKey(event, key) })}>
            {renderItem(file)}
          </li>
        ))}
      </ul>
      {!preview && (
        // Taken out of the layout, where it would add a gap between the lists.
        <div className="absolute">
          <RowAnnouncement moved={moved} name={shown.get(moved?.key ?? '')?.name} />
          <RowDrag
            list={list}
            keys={keys}
            activation="tile"
            card={(key) => {
              const file = shown.get(key)
              return file && renderItem(file)
            }}
            {...drag}
          />
        </div>
      )}
    </>
  )
}
