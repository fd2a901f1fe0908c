import { type CSSProperties, type KeyboardEvent, type ReactNode, useRef } from 'react'
import type { FileKind } from '../stores/files/fileKind.ts'
import { RowDrag } from '../ui/rows/RowDrag.ts'
import { RowPlace } from '../ui/rows/RowPlace.tsx'
import { moveRow } from '../ui/rows/rowOrder.ts'
import { useRowDrag } from '../ui/rows/useRowDrag.ts'
import type { ComposerFile } from './ComposerFile.ts'
import { placeAmong } from './fileOrder.ts'

interface AttachmentReorderListProps {
  /** All files of the note. */
  files: readonly ComposerFile[]
  /** The kind that the list shows. */
  type: FileKind
  /** The order can't be changed. */
  preview?: boolean
  className?: string
  style?: CSSProperties
  renderItem: (file: ComposerFile) => ReactNode
  /** Receives all files in their new order, which is stored with their note. */
  onReorder?: (files: ComposerFile[]) => void
}

const steps = new Map<string, -1 | 1>([
  ['ArrowLeft', -1],
  ['ArrowRight', 1],
])

/** A draft can name a file twice. */
function byAddress(files: readonly ComposerFile[]): Map<string, ComposerFile> {
  const named = new Map<string, ComposerFile>()
  for (const file of files)
    named.set(named.has(file.preview) ? `${file.preview} ${named.size}` : file.preview, file)
  return named
}

/** The files of one kind. Writers put them in order. */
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
  const shown = byAddress(files.filter(({ previewType }) => previewType === type))
  const keys = [...shown.keys()]
  const { attributesOf, step, placed, ...drag } = useRowDrag({
    rowsAround: () => keys,
    onMove: (move) => {
      const moved = moveRow(keys, move).flatMap((key) => shown.get(key) ?? [])
      onReorder?.(placeAmong(files, moved))
    },
  })
  const moveByKey = (event: KeyboardEvent, key: string) => {
    const by = event.altKey && steps.get(event.key)
    if (!by) return
    event.preventDefault()
    step(key, by)
  }

  if (shown.size === 0) return null
  return (
    <>
      <ul ref={list} className={className} style={style}>
        {Array.from(shown, ([key, file]) => (
          <li
            key={key}
            {...(!preview && { ...attributesOf(key), onKeyDown: (event) => moveByKey(event, key) })}
          >
            {renderItem(file)}
          </li>
        ))}
      </ul>
      {!preview && (
        // Out of the way: it would get a gap of its own among the lists.
        <div className="absolute">
          <RowPlace placed={placed} name={shown.get(placed?.key ?? '')?.name} />
          <RowDrag
            list={list}
            keys={keys}
            takenBy="tile"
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
