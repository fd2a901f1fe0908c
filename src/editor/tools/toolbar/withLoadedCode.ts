import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'

/** Runs an action whose code loads first, and shows a message meanwhile. Says so if either fails. */
export async function withLoadedCode<Code>(
  message: string,
  load: () => Promise<Code>,
  run: (code: Code) => Promise<void>,
) {
  const toasts = RootStore.Get(ToastPlugin)
  const progress = toasts.loading(translations.t(message))
  let code: Code | undefined
  try {
    code = await load()
    await run(code)
  } catch (error) {
    console.error(error)
    if (code === undefined) void toasts.notLoaded()
    else toasts.error(translations.t('operation-failed'))
  } finally {
    toasts.dismiss(progress)
  }
}
