import { attachmentFileUrl, withQuery } from '../../attachments/fileUrls.ts'
import type { Attachment } from '../../contracts/files/resource.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { online } from '../../stores/state/online.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** The largest text file whose content is previewed, in bytes. */
export const ATTACHMENT_PREVIEW_LIMIT = 2 * 1024 * 1024

/** In "Letter of 12.3.1987" and "Dinner with Dr. Lee", the last dot begins no type of file. */
const extension = /\.(?!\d+$)[^.\s]+$/

/** In lower case. Empty for a name without one. */
export const fileExtension = (name: string) => (extension.exec(name)?.[0].slice(1) ?? '').toLowerCase()

export const fileBaseName = (name: string) => name.replace(extension, '')

/** Programs know a file by its ending. In "Letter of 12.3.1987" and "Mr.Smith", nobody means one. */
const ending = /\.(?!\d+$)(?:[a-z\d]{1,5}|[A-Z\d]{1,5})$/

/** The new name of a file, which keeps its ending if it gets no other. */
export function withEnding(newName: string, name: string) {
  const former = new RegExp(ending, 'i').exec(name)?.[0] ?? ''
  return ending.test(newName) || newName.endsWith(former) ? newName : newName + former
}

export function downloadAttachment({ name, path }: Pick<Attachment, 'name' | 'path'>) {
  // Some browsers say nothing when a download can't begin.
  if (!online.value) return RootStore.Get(ToastPlugin).error(translations.t('service-not-reached'))
  const link = document.createElement('a')
  // Browsers ignore the link's own `download` for a service on another origin.
  link.href = withQuery(attachmentFileUrl(path), 'download=true')
  link.download = name
  link.target = '_blank'
  link.rel = 'noopener noreferrer'
  document.body.append(link)
  link.click()
  link.remove()
}
