/*
 * Lays out what a menu item shows, with an optional picture in front and an optional second line
 * below the label.
 */
import type { ReactNode } from 'react'
import { classes } from '../classes.ts'

interface MenuItemLabelProps {
  label: ReactNode
  description?: string
  icon?: ReactNode
  /** Replaces the icon. */
  logo?: { src: string; alt: string }
  className?: string
}

/** The content of a menu item: an icon or logo, a label and a description. */
export function MenuItemLabel({ label, description, icon, logo, className }: MenuItemLabelProps) {
  // A logo wins over an icon when both are given. The icon is hidden from screen readers, while
  // the logo speaks through its alt text. The description sits in a bdi so that its writing
  // direction doesn't disturb the text around it.
  return (
    <span className={classes('flex min-w-0 flex-1 items-center gap-2.5', className)}>
      {logo ? (
        <img src={logo.src} alt={logo.alt} className="size-8 shrink-0 rounded-sm object-cover" />
      ) : (
        icon && (
          <span aria-hidden="true" className="flex size-5 shrink-0 items-center justify-center text-muted">
            {icon}
          </span>
        )
      )}
      <span className="flex min-w-0 flex-col">
        <span className="truncate">{label}</span>
        {description && <bdi className="truncate text-muted text-xs">{description}</bdi>}
      </span>
    </span>
  )
}
