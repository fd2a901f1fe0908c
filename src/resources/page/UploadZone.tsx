import { type DragEvent, type ReactNode, useState } from 'react'
import { type DroppedFile, readDroppedFiles } from '../../attachments/uploads/readDroppedFiles.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

interface UploadZoneProps {
  /** Gets the path of the folder on which the files were dropped, if there was one. */
  onUpload: (files: DroppedFile[], folderPath?: string) => void
  /** Called with the folder under the pointer, which shows that it takes the files. */
  onAim: (folderPath?: string) => void
  children: ReactNode
}

/** Uploads files that are dropped on it from the device. */
export function UploadZone({ onUpload, onAim, children }: UploadZoneProps) {
  const { t } = useTranslation()
  const [isOver, setOver] = useState(false)

  function dragOver(event: DragEvent) {
    if (!event.dataTransfer.types.includes('Files')) return
    event.preventDefault()
    setOver(true)
    onAim(folderUnder(event))
  }
  function end() {
    setOver(false)
    onAim()
  }
  function leave({ currentTarget, relatedTarget }: DragEvent) {
    if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) end()
  }
  async function drop(event: DragEvent) {
    if (!isOver) return
    event.preventDefault()
    end()
    const folderPath = folderUnder(event)
    try {
      onUpload(await readDroppedFiles(event.dataTransfer), folderPath)
    } catch {
      // If a folder can't be read, nothing is uploaded.
      RootStore.Get(ToastPlugin).error(t('upload-failed-retry'))
    }
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the upload button does the same for the keyboard
    <div
      className="resource-zone"
      data-over={isOver || undefined}
      onDragEnter={dragOver}
      onDragOver={dragOver}
      onDragLeave={leave}
      onDrop={drop}
    >
      {children}
      {isOver && (
        <p className="resource-drop">
          <span>
            <Icon icon="tabler:cloud-upload" width={22} />
            {t('drop-to-upload')}
          </span>
        </p>
      )}
    </div>
  )
}

const folderUnder = ({ target }: DragEvent) =>
  target instanceof Element ? target.closest<HTMLElement>('[data-drop-path]')?.dataset.dropPath : undefined
