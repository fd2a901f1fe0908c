import { classes } from '../classes.ts'

interface LoadingIconProps {
  /** Pixels. */
  size?: number
  /** For the element around the SVG: the spinner is centred in it. */
  className?: string
}

export function LoadingIcon({ size = 20, className }: LoadingIconProps) {
  return (
    <span className={classes('loading-icon', className)}>
      <svg
        aria-hidden="true"
        width={size}
        height={size}
        viewBox="0 0 24 24"
        fill="none"
        stroke="currentColor"
        strokeWidth="2.5"
      >
        <circle cx="12" cy="12" r="9" opacity="0.2" />
        <path d="M12 3a9 9 0 0 1 9 9" strokeLinecap="round" />
      </svg>
    </span>
  )
}
