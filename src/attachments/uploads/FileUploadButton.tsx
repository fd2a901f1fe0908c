import './fileUploadButton.css'
import { type DragEvent, type ReactNode, useRef, useState } from 'react'
import type { UploadResult } from '../../contracts/files/upload.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { reloadFileLists } from '../../transport/fileLists.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { postFile } from './postFile.ts'
import { UploadRefused } from './uploadErrorMessage.ts'

interface FileUploadButtonProps {
  onUpload: (result: Partial<UploadResult>) => unknown
  /** Called with what to tell the user. */
  onError: (message: string) => void
  /** Called when an upload begins and when it ends. */
  onBusy?: (isBusy: boolean) => void
  /** Names the button, if its content doesn't. */
  label?: string
  /** What people click on, if not a plain button. */
  children?: ReactNode
  acceptImage?: boolean
  maxSizeBytes?: number
}

const pictures = /\.(?:jpe?g|png|gif|webp)$/i

/** A file's name and type say nothing about its content. */
const isPicture = (file: File) =>
  createImageBitmap(file).then(
    (bitmap) => {
      bitmap.close()
      return true
    },
    () => false,
  )

/** Uploads one file, which people choose with a click or drop here. */
export function FileUploadButton({
  onUpload,
  onError,
  onBusy,
  label,
  children,
  acceptImage = false,
  maxSizeBytes = Number.POSITIVE_INFINITY,
}: FileUploadButtonProps) {
  const { t } = useTranslation()
  const input = useRef<HTMLInputElement>(null)
  const [isBusy, setBusy] = useState(false)
  const [isTarget, setTarget] = useState(false)

  async function upload(files: ArrayLike<File>) {
    const [file, another] = Array.from(files)
    if (isBusy) return
    if (!file || another) return onError(t(acceptImage ? 'choose-one-picture' : 'choose-one-file'))
    if (acceptImage && !(file.type.startsWith('image/') && pictures.test(file.name))) {
      return onError(t('picture-kinds'))
    }
    if (file.size > maxSizeBytes) {
      return onError(t('file-size-limit', { size: Math.round(maxSizeBytes / 1024 / 1024) }))
    }
    setBusy(true)
    onBusy?.(true)
    try {
      if (acceptImage && !(await isPicture(file))) return onError(t('not-a-picture'))
      const stored = await postFile(file)
      reloadFileLists()
      await onUpload(stored)
    } catch (error) {
      console.error('Upload failed:', error)
      onError(error instanceof UploadRefused ? error.message : t('upload-failed-retry'))
    } finally {
      setBusy(false)
      onBusy?.(false)
    }
  }

  const control = {
    'aria-label': label,
    title: label,
    'data-target': isTarget || undefined,
    onClick: () => input.current?.click(),
    onDragOver(event: DragEvent) {
      event.preventDefault()
      setTarget(true)
    },
    onDragLeave: () => setTarget(false),
    onDrop(event: DragEvent) {
      event.preventDefault()
      setTarget(false)
      void upload(event.dataTransfer.files)
    },
  }

  return (
    <>
      {children ? (
        <button type="button" className="file-upload-button" aria-busy={isBusy} {...control}>
          {children}
          {isBusy && <LoadingIcon />}
        </button>
      ) : (
        <AsyncButton
          variant="primary"
          isLoading={isBusy}
          startContent={<Icon icon="tabler:upload" width={16} animationTrigger="hover" />}
          {...control}
        >
          {t('upload')}
        </AsyncButton>
      )}
      <input
        ref={input}
        type="file"
        hidden
        accept={acceptImage ? 'image/*,.jpeg,.jpg,.png,.gif,.webp' : undefined}
        onChange={({ target }) => {
          if (target.files?.length) void upload(target.files)
          // Otherwise the same file could not be chosen again.
          target.value = ''
        }}
      />
    </>
  )
}
