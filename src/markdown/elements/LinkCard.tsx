import type { ReactNode } from 'react'
import { stopPropagation } from '../../ui/controls/stopPropagation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface LinkCardProps {
  href: string
  text: ReactNode
  /** A card instead of an inline link. */
  isBlock: boolean
  icon?: string
}

/** Stops clicks from bubbling, since the card around it opens the note. */
export function LinkCard({ href, text, isBlock, icon = 'link' }: LinkCardProps) {
  const link = { href, target: '_blank', rel: 'noopener noreferrer', onClick: stopPropagation }
  if (!isBlock) return <a {...link}>{text}</a>
  const host = URL.canParse(href) ? new URL(href).host : ''
  return (
    <a {...link} className="link-card">
      <IconlyFlatIcon name={icon} width={18} />
      <span className="link-card-text">{text}</span>
      {icon === 'link' && text !== href && host && <small>{host}</small>}
    </a>
  )
}
