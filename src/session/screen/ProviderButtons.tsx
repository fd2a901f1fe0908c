import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ActionButton } from './ActionButton.tsx'
import type { FormProps } from './authForm.ts'
import { pressProvider } from './pressProvider.ts'

const providers = [
  { name: 'google', icon: 'flat-color-icons:google', text: 'continue-with-google' },
  // Two share a row, where a phone has room for their bare names.
  { name: 'apple', icon: 'simple-icons:apple', text: 'continue-with-apple', short: 'Apple' },
  { name: 'github', icon: 'mdi:github', text: 'continue-with-github', short: 'GitHub' },
] as const

export function ProviderButtons({ form, change }: FormProps) {
  const { t } = useTranslation()
  return (
    <div className="grid grid-cols-2 gap-2">
      {providers.map(({ name, icon, text, ...rest }) => (
        <ActionButton
          key={name}
          action={name}
          busy={form.busy}
          className={classes('h-10 border border-border bg-background', !('short' in rest) && 'col-span-2')}
          aria-label={t(text)}
          startContent={
            <span className="flex size-4.5">
              <Icon icon={icon} width={18} />
            </span>
          }
          onClick={() => pressProvider(name, change)}
        >
          {'short' in rest ? rest.short : t(text)}
        </ActionButton>
      ))}
    </div>
  )
}
