import type { ComponentProps } from 'react'
import { AsyncButton } from '../../ui/controls/AsyncButton.tsx'
import type { AuthForm } from './authForm.ts'

interface ActionButtonProps extends ComponentProps<typeof AsyncButton> {
  action: AuthForm['busy']
  /** What runs now. */
  busy: AuthForm['busy']
}

/** Starts an action of the screen: it spins while that runs, and rests while another one does. */
export const ActionButton = ({ action, busy, disabled, ...rest }: ActionButtonProps) => (
  <AsyncButton
    {...rest}
    isLoading={busy === action}
    disabled={disabled || (busy !== undefined && busy !== action)}
  />
)
