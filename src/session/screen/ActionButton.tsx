import type { ComponentProps } from 'react'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'
import type { AuthForm } from './authForm.ts'

interface ActionButtonProps extends ComponentProps<typeof AsyncButton> {
  action: AuthForm['busy']
  /** The running action. */
  busy: AuthForm['busy']
}

/** Shows a spinner while its action is running, and is disabled while another one is. */
export const ActionButton = ({ action, busy, disabled, ...rest }: ActionButtonProps) => (
  <AsyncButton
    {...rest}
    isLoading={busy === action}
    disabled={disabled || (busy !== undefined && busy !== action)}
  />
)
