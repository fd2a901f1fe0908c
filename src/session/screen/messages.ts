/** The messages' code loads with the first of them or once the form can be used, whichever comes first. */
async function toasts() {
  const [{ RootStore }, { ToastPlugin }] = await Promise.all([
    import('../../stores/RootStore.ts'),
    import('../../stores/Toast.ts'),
  ])
  return RootStore.Get(ToastPlugin)
}

export const showError = async (text: string) => (await toasts()).error(text)
export const showSuccess = async (text: string) => (await toasts()).success(text)
