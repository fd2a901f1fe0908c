import { type ComponentProps, useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../icons/IconlyFlatIcon.tsx'
import { Button } from '../buttons/Button.tsx'
import { TextField } from './TextField.tsx'

interface PasswordFieldProps extends Omit<ComponentProps<typeof TextField>, 'type' | 'trailing'> {
  /** What the button is said to reveal. */
  secret?: 'password' | 'api-key'
}

/** A password field with a button that reveals the text. */
export function PasswordField({ secret = 'password', ...props }: PasswordFieldProps) {
  const { t } = useTranslation()
  const [isShown, setShown] = useState(false)
  return (
    <TextField
      {...props}
      type={isShown ? 'text' : 'password'}
      trailing={
        <Button
          variant="ghost"
          size="icon"
          className="-outline-offset-4 text-muted"
          aria-label={t(`${isShown ? 'hide' : 'show'}-${secret}`)}
          onClick={() => setShown(!isShown)}
        >
          {/* Not animated, to keep the animation player out of the first load. */}
          <IconlyFlatIcon
            name={isShown ? 'eye-off' : 'eye'}
            sourceIcon={isShown ? 'solar:eye-closed-linear' : 'solar:eye-bold'}
            width={18}
          />
        </Button>
      }
    />
  )
}
