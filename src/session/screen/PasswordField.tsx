import { type ComponentProps, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/Button.tsx'
import { TextField } from '../../ui/controls/TextField.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

/** A field whose text shows on demand. */
export function PasswordField(props: Omit<ComponentProps<typeof TextField>, 'type' | 'trailing'>) {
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
          aria-label={t(isShown ? 'hide-password' : 'show-password')}
          onClick={() => setShown(!isShown)}
        >
          {/* Unanimated: the first screen does not load a player for one eye. */}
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
