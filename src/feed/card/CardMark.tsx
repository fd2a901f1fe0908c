import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface CardMarkProps {
  icon: string
  /** Pixels of the icon. */
  size: number
  label: string
  /** Milliseconds until its tooltip opens, if not those of the others. */
  delay?: number
  className?: string
}

/** An icon that says something about a note. */
export const CardMark = ({ icon, size, label, delay, className }: CardMarkProps) => (
  <span role="img" className={className} aria-label={label} data-tooltip={label} data-tooltip-delay={delay}>
    <IconlyFlatIcon name={icon} width={size} />
  </span>
)
