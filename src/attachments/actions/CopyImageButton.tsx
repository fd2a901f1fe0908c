import type { MouseEvent } from 'react'
import { copyText } from '../../platform/copyText.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { classes } from '../../ui/controls/classes.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import type { ComposerFile } from '../ComposerFile.ts'

interface CopyImageButtonProps {
  file: ComposerFile
  className?: string
}

export function CopyImageButton({ file, className }: CopyImageButtonProps) {
  const { t } = useTranslation()
  const copy = async (event: MouseEvent) => {
    event.preventDefault()
    event.stopPropagation()
    const source = file.uploadPromise.value || file.preview
    if (!source) return
    const toast = RootStore.Get(ToastPlugin)
    if (await copyImage(source)) toast.success(t('operation-success'))
    else toast.error(t('operation-failed'))
  }
  return (
    <button
      type="button"
      className={classes('icon-button attachment-action', className)}
      aria-label={t('copy-image')}
      title={t('copy-image')}
      onClick={copy}
    >
      <IconlyFlatIcon name="copy" width={14} />
    </button>
  )
}

/** Copies an image, or its URL if the browser can't copy images. Returns whether that succeeded. */
async function copyImage(source: string): Promise<boolean> {
  const url = apiUrl(source)
  const png = fetchAsPng(url)
  try {
    // Passed as a promise, because some browsers only allow this call synchronously in the click handler.
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': png })])
    return true
  } catch (refusal) {
    try {
      await png
    } catch (error) {
      console.error('Failed to copy image to clipboard:', error)
      return false
    }
    console.warn('Clipboard write failed, trying fallback:', refusal)
    if (copyText(url)) return true
    console.error('Text fallback also failed:', 'the browser refused to copy')
    return false
  }
}

/** PNG is the only image type that all browsers can copy. */
async function fetchAsPng(url: string): Promise<Blob> {
  const response = await fetch(url, { credentials: 'include' })
  if (!response.ok) throw new Error(`Failed to load image (${response.status})`)
  const image = await decodeImage(await response.blob())
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  canvas.getContext('2d')?.drawImage(image, 0, 0)
  const png = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  if (!png) throw new Error('Failed to convert image to blob')
  return png
}

async function decodeImage(content: Blob): Promise<HTMLImageElement> {
  const image = new Image()
  image.src = URL.createObjectURL(content)
  try {
    await image.decode()
    return image
  } catch {
    throw new Error('Failed to load image')
  } finally {
    URL.revokeObjectURL(image.src)
  }
}
