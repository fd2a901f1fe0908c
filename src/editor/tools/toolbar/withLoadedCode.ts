import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { translations } from '../../../texts/translations.ts'

/**
 * Runs an action whose code loads first, and shows a message meanwhile. A failure of the action itself is only logged: no
 * file appears, or no text.
 */
export async function withLoadedCode<Code>(
  message: string,
  load: () => Promise<Code>,
  run: (code: Code) => Promise<void>,
) {
  const toasts = RootStore.Get(ToastPlugin)
  const progress = toasts.loading(translations.t(message))
  try {
    const code = await load().catch((error) => {
      toasts.error(translations.t('not-loaded'))
      throw error
    })
    await run(code)
  } catch (error) {
    console.error(error)
  } finally {
    toasts.dismiss(progress)
  }
}
