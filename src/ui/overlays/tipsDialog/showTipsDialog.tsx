import type { DialogSize } from '../../../stores/DialogStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { DialogStandaloneStore } from '../dialogs/DialogStandaloneStore.tsx'
import { TipsDialog, type TipsDialogProps } from './TipsDialog.tsx'

interface TipsDialogOptions extends TipsDialogProps {
  title: string
  size?: DialogSize
}

/** Asks before something that can't be undone, above whatever dialog is open. */
export async function showTipsDialog({ title, size = 'md', ...question }: TipsDialogOptions) {
  RootStore.Get(DialogStandaloneStore).setData({
    isOpen: true,
    onlyContent: false,
    size,
    title,
    content: <TipsDialog {...question} />,
  })
}
