import { useEffect } from 'react'
import type { SignInProvider } from '../../contracts/accounts/signInScreen.ts'
import { deviceStorage, parseList } from '../../platform/deviceStorage.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { classes } from '../../ui/controls/classes.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ActionButton } from './ActionButton.tsx'
import { type ChangeForm, type FormProps, runAction } from './authForm.ts'
import { showError } from './showToast.ts'
import { signInThroughProvider } from './signInThroughProvider.ts'

/** Those of services that don't name any. */
const defaultProviders: readonly SignInProvider[] = [
  { id: 'google', name: 'Google', icon: 'flat-color-icons:google' },
  { id: 'apple', name: 'Apple', icon: 'simple-icons:apple' },
  { id: 'github', name: 'GitHub', icon: 'mdi:github' },
]

const storageKey = 'quenzoSignInProviders'

/** Those of the last visit keep the place free: the form would jump when the service responds. */
export const lastProviders = () => parseList<SignInProvider>(deviceStorage.get(storageKey))

export function ProviderButtons({ form, change }: FormProps) {
  const { t } = useTranslation()
  const providers = form.screen ? (form.screen.providers ?? defaultProviders) : lastProviders()
  useEffect(() => {
    if (form.screen) deviceStorage.set(storageKey, JSON.stringify(providers))
  }, [form.screen, providers])
  if (providers.length === 0) return null
  return (
    <>
      {/* Invisible until the service has responded: they may have changed. */}
      <div className={classes('grid grid-cols-2 gap-2', !form.screen && 'invisible')}>
        {providers.map(({ id, name, icon }, index) => {
          // Two share a row, which is too narrow for the full text on phones.
          const isWide = index === 0 && providers.length % 2 === 1
          const text = form.screen?.providers ? t('continue-with', { name }) : t(`continue-with-${id}`)
          return (
            <ActionButton
              key={id}
              action={`provider:${id}`}
              busy={form.busy}
              className={classes('h-10 border border-border bg-background', isWide && 'col-span-2')}
              aria-label={text}
              startContent={
                icon && (
                  <span className="flex size-4.5">
                    <Icon icon={icon} width={18} />
                  </span>
                )
              }
              onClick={() => startProviderSignIn(id, change)}
            >
              <span className="truncate">{isWide ? text : name}</span>
            </ActionButton>
          )
        })}
      </div>
      <div className="flex items-center gap-3 text-muted text-xs before:h-px before:flex-1 before:bg-border after:h-px after:flex-1 after:bg-border">
        {t('or')}
      </div>
    </>
  )
}

/** The user closed the phone's sign-in sheet, which needs no error message. */
const isCancelled = (error: unknown) =>
  typeof error === 'object' && error !== null && 'code' in error && error.code === 'CANCELLED'

const startProviderSignIn = (provider: string, change: ChangeForm) =>
  runAction(`provider:${provider}`, change, 'authentication-failed', async () => {
    try {
      showError(translations.t(await signInThroughProvider(provider)))
    } catch (error) {
      if (!isCancelled(error)) throw error
    }
  })
