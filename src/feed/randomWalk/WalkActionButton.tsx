import { useTranslation } from '../../texts/useTranslation.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

interface WalkActionButtonProps {
  /** A translation key. */
  label: string
  icon: string
  isDisabled?: boolean
  isDangerous?: boolean
  onClick: () => void
}

/** Stays focusable while it is disabled: it only waits for the service. */
export function WalkActionButton({
  label,
  icon,
  isDisabled = false,
  isDangerous,
  onClick,
}: WalkActionButtonProps) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className="walk-action"
      aria-label={t(label)}
      aria-disabled={isDisabled}
      data-dangerous={isDangerous}
      onClick={() => !isDisabled && onClick()}
    >
      <Icon icon={icon} width={20} animationTrigger="hover" />
      <ControlTooltip delay={350} side="top">
        {t(label)}
      </ControlTooltip>
    </button>
  )
}
