import { flatDrawings } from '../../../ui/icons/drawings/flatDrawings.ts'

interface StaticIconProps {
  name: keyof typeof flatDrawings
  size: number
}

/** An icon as markup. The usual ones insert theirs when they mount, which exported pages never do. */
export const StaticIcon = ({ name, size }: StaticIconProps) => (
  <svg
    aria-hidden="true"
    width={size}
    height={size}
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    strokeWidth="1.5"
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    <path d={flatDrawings[name]} />
  </svg>
)
