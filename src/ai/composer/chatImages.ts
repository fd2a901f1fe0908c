import { dataUrl } from '../../platform/dataUrl.ts'
import { hasCopiedWords } from '../../platform/hasCopiedWords.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import type { PendingChatImage } from '../../stores/ai/ComposerInputs.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { keepPicture } from '../../stores/unsent/questionPictures.ts'
import { translations } from '../../texts/translations.ts'

export const MAX_CHAT_IMAGES = 4
export const MAX_CHAT_IMAGE_BYTES = 2 * 1024 ** 2
export const CHAT_IMAGE_TYPES: readonly string[] = ['image/png', 'image/jpeg', 'image/webp', 'image/gif']

type ImageFile = Pick<File, 'type' | 'size'>

/** Returns the pictures that can still be attached, and the reason for refusing others. */
export function pickChatImages<Image extends ImageFile>(files: readonly Image[], pendingCount: number) {
  const supported = files.filter(({ type }) => CHAT_IMAGE_TYPES.includes(type))
  const small = supported.filter(({ size }) => size <= MAX_CHAT_IMAGE_BYTES)
  const room = Math.max(0, MAX_CHAT_IMAGES - pendingCount)
  return {
    selected: small.slice(0, room),
    unsupported: supported.length < files.length,
    tooLarge: small.length < supported.length,
    overflow: small.length > room,
  }
}

/** Adds pictures to the next question. */
export async function addChatImages(files: readonly File[]) {
  const store = RootStore.Get(AiStore)
  const toasts = RootStore.Get(ToastPlugin)
  const { t } = translations
  const picked = pickChatImages(files, store.pendingChatImages.length)
  if (picked.unsupported) toasts.error(t('ai-image-format-unsupported'))
  if (picked.tooLarge) toasts.error(t('ai-image-too-large'))
  if (picked.overflow) toasts.error(t('ai-image-count-limit', { count: MAX_CHAT_IMAGES }))
  try {
    const time = Date.now()
    const added = await Promise.all(
      picked.selected.map(async (file, index) => ({ file, image: await readImage(file, time, index) })),
    )
    for (const { file, image } of added) keepPicture(image, file)
    store.pendingChatImages = [...store.pendingChatImages, ...added.map(({ image }) => image)]
  } catch {
    toasts.error(t('ai-image-read-failed'))
  }
}

async function readImage(file: File, time: number, index: number): Promise<PendingChatImage> {
  const { name, type: mediaType } = file
  return {
    id: `${time}-${index}-${name || 'pasted-image'}`,
    name: name || `pasted-image-${index + 1}`,
    mediaType,
    url: await dataUrl(file),
  }
}

/** Returns copied pictures, unless they come with words. Some browsers only provide them as `items`, others only as `files`. */
export function clipboardImageFiles(clipboard: DataTransfer): File[] {
  if (hasCopiedWords(clipboard.getData('text/html'))) return []
  const { items, files } = clipboard
  const isImage = ({ type }: { type: string }) => type.startsWith('image/')
  const listed = [...items].flatMap((item) =>
    item.kind === 'file' && isImage(item) ? (item.getAsFile() ?? []) : [],
  )
  return listed.length > 0 ? listed : [...files].filter(isImage)
}
