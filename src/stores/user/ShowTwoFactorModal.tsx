import { TwoFactorCodeForm } from '../../screens/dialogs.ts'
import { DialogStore } from '../DialogStore.ts'

/** Opens a dialog that asks for the one-time code of a sign-in. */
export const ShowTwoFactorModal = (confirm: (code: string) => Promise<unknown>) =>
  DialogStore.show({ size: 'lg', content: <TwoFactorCodeForm confirm={confirm} /> })
