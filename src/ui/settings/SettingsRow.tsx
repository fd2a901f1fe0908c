import type { ReactNode } from 'react'
import { classes } from '../controls/classes.ts'

interface SettingsRowProps {
  leftContent?: ReactNode
  rightContent?: ReactNode
  /** "col" puts the content below its heading, at full width. */
  type?: 'row' | 'col'
  hidden?: boolean
  className?: string
}

export function SettingsRow({
  leftContent,
  rightContent,
  type = 'row',
  hidden,
  className,
}: SettingsRowProps) {
  if (hidden) return null
  return (
    <div className={classes('settings-row', className)} data-type={type}>
      {leftContent && <div className="settings-row-label">{leftContent}</div>}
      {rightContent && <div className="settings-row-control">{rightContent}</div>}
    </div>
  )
}

interface SettingsRowLabelProps {
  title: ReactNode
  description?: ReactNode
  /** For the control of the row: `aria-labelledby`. */
  id?: string
}

export function SettingsRowLabel({ title, description, id }: SettingsRowLabelProps) {
  return (
    <>
      <span id={id} className="font-medium">
        {title}
      </span>
      {description && <span className="settings-row-hint">{description}</span>}
    </>
  )
}
