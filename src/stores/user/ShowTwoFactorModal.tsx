import { onDemand } from '../../ui/controls/onDemand.tsx'
import { DialogStore } from '../DialogStore.ts'

const TwoFactorCodeForm = onDemand(async () => (await import('./TwoFactorCodeForm.tsx')).TwoFactorCodeForm)

/** Asks for the one-time code that a sign-in waits for. */
export const ShowTwoFactorModal = (confirm: (code: string) => Promise<unknown>) =>
  DialogStore.show({ size: 'lg', content: <TwoFactorCodeForm confirm={confirm} /> })
