/** Loaded on demand: the sign-in screen must not wait for the toasts. */
async function loadToasts() {
  const [{ RootStore }, { ToastPlugin }] = await Promise.all([
    import('../../stores/RootStore.ts'),
    import('../../stores/toasts/Toast.ts'),
  ])
  return RootStore.Get(ToastPlugin)
}

export const showError = async (text: string) => (await loadToasts()).error(text)
export const showSuccess = async (text: string) => (await loadToasts()).success(text)
