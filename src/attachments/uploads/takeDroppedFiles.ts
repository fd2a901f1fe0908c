import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'
import { readDroppedFiles } from './readDroppedFiles.ts'

/** Hands over the dropped files, with those in dropped folders: a folder itself can't be uploaded. */
export function takeDroppedFiles(data: DataTransfer, take: (files: File[]) => void) {
  readDroppedFiles(data).then(
    (dropped) => take(dropped.flatMap(({ file }) => file ?? [])),
    () => RootStore.Get(ToastPlugin).error(translations.t('upload-failed-retry')),
  )
}
