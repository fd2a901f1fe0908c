import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface CardMarkProps {
  icon: string
  /** Pixels of the icon. */
  size: number
  label: string
  /** Milliseconds until its tooltip opens, if not the default. */
  delay?: number
  className?: string
}

/** A status icon with a tooltip. */
export const CardMark = ({ icon, size, label, delay, className }: CardMarkProps) => (
  <span role="img" className={className} aria-label={label} data-tooltip={label} data-tooltip-delay={delay}>
    <IconlyFlatIcon name={icon} width={size} />
  </span>
)
