import type { ReactNode } from 'react'
import { stay } from '../../ui/controls/stay.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

interface LinkCardProps {
  href: string
  text: ReactNode
  /** A card of its own instead of a link in a text. */
  isBlock: boolean
  icon?: string
}

/** The card around the link opens the note. */
export function LinkCard({ href, text, isBlock, icon = 'link' }: LinkCardProps) {
  const link = { href, target: '_blank', rel: 'noopener noreferrer', onClick: stay }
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
