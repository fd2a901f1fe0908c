import { type MouseEvent, type ReactNode, use } from 'react'
import { opensNewTab } from '../../platform/opensNewTab.ts'
import { navigate } from '../../transport/navigate.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { NoteActions } from '../NoteActions.ts'
import { notePath } from './notePath.ts'

interface LinkCardProps {
  href: string
  text: ReactNode
  /** A card instead of an inline link. */
  isBlock: boolean
  icon?: string
}

/** A link to another note opens on this page, so that people can follow many of them and go back. */
export function LinkCard({ href, text, isBlock, icon = 'link' }: LinkCardProps) {
  const { areTagsInert: isPublic } = use(NoteActions)
  const note = isPublic ? undefined : notePath(href)
  const open = (click: MouseEvent) => {
    // The card around it would open its own note.
    click.stopPropagation()
    if (!note || opensNewTab(click)) return
    click.preventDefault()
    navigate(note)
  }
  const link = { href, target: note ? undefined : '_blank', rel: 'noopener noreferrer', onClick: open }
  if (!isBlock) return <a {...link}>{text}</a>
  const host = !note && URL.canParse(href) ? new URL(href).host : ''
  return (
    <a {...link} className="link-card">
      <IconlyFlatIcon name={icon} width={18} />
      <span className="link-card-text">{text}</span>
      {icon === 'link' && text !== href && host && <small>{host}</small>}
    </a>
  )
}
