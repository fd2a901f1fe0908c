import { useRestartOnboarding } from '../../stores/onboarding/onboardingMutations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { SettingsRow, SettingsRowLabel } from '../../ui/settings/SettingsRow.tsx'
import { useSettingsNavigation } from '../useSettingsNavigation.ts'

/** Shows the guided tour once more, on the home page. */
export function ReplayTour() {
  const { t } = useTranslation()
  const { mutate: restart, isPending } = useRestartOnboarding()
  const { close } = useSettingsNavigation()
  const navigate = usePageNavigate()
  async function onSuccess() {
    await close()
    await navigate('/')
  }
  return (
    <SettingsRow
      leftContent={
        <SettingsRowLabel title={t('replay-onboarding')} description={t('replay-onboarding-description')} />
      }
      rightContent={
        <Button
          isLoading={isPending}
          startContent={<Icon icon="tabler:route" width={18} />}
          onClick={() => restart(undefined, { onSuccess })}
        >
          {t('replay')}
        </Button>
      }
    />
  )
}
