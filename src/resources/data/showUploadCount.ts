import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { translations } from '../../texts/translations.ts'

/** Fewer are uploaded before anybody has read the count. */
const fewestCounted = 10

/** Shows how many of many files are uploaded, until `end`. Call `count` after each file, or with a number of them. */
export function showUploadCount(total: number) {
  const toasts = RootStore.Get(ToastPlugin)
  let done = 0
  let id: string | undefined
  const show = () => {
    if (total >= fewestCounted)
      id = toasts.loading(translations.t('files-uploaded-count', { done, total }), id)
  }
  show()
  return {
    count(files = 1) {
      done += files
      show()
    },
    end() {
      if (id) toasts.dismiss(id)
    },
  }
}
