import { onDemand } from '../../ui/onDemand.tsx'
import { DialogStore } from '../DialogStore.ts'

const TwoFactorCodeForm = onDemand(
  async () => (await import('../../session/TwoFactorForms.tsx')).TwoFactorCodeForm,
)

/** Opens a dialog that asks for the one-time code of a sign-in. */
export const ShowTwoFactorModal = (confirm: (code: string) => Promise<unknown>) =>
  DialogStore.show({ size: 'lg', content: <TwoFactorCodeForm confirm={confirm} /> })
