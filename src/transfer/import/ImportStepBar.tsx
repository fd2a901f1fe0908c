import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import type { WizardStep } from './importRules.ts'

const importSteps: readonly { step: WizardStep; label: string; icon: string }[] = [
  { step: 1, label: 'import-step-source', icon: 'tabler:apps' },
  { step: 2, label: 'import-step-scan', icon: 'tabler:scan' },
  { step: 3, label: 'import-step-confirm', icon: 'tabler:adjustments-horizontal' },
  { step: 4, label: 'import-step-import', icon: 'tabler:cloud-check' },
]

export function ImportStepBar({ current }: { current: WizardStep }) {
  const { t } = useTranslation()
  return (
    <ol className="import-steps" aria-label={t('import-progress')}>
      {importSteps.map(({ step, label, icon }) => (
        <li
          key={step}
          data-state={step < current ? 'done' : step === current ? 'current' : 'later'}
          aria-current={step === current ? 'step' : undefined}
        >
          <span className="import-step-mark">
            <Icon icon={icon} width={14} />
          </span>
          <span className="import-step-label">{t(label)}</span>
        </li>
      ))}
    </ol>
  )
}
