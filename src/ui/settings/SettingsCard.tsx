import './settingsCard.css'
import { type ReactNode, use } from 'react'
import { classes } from '../controls/classes.ts'
import { Icon } from '../icons/Icon.tsx'
import { SettingsSheetTitle } from './SettingsSheetTitle.ts'

interface SettingsCardProps {
  icon: string
  title: string
  description?: string
  className?: string
  /** For screen readers. */
  label?: string
  /** Stands at the end of the header. */
  control?: ReactNode
  children: ReactNode
}

/** The frame in which a tab shows itself. */
export function SettingsCard({
  icon,
  title,
  description,
  className,
  label,
  control,
  children,
}: SettingsCardProps) {
  const isTitleShown = use(SettingsSheetTitle) !== null
  return (
    <section data-settings-card aria-label={label} className={classes('settings-card', className)}>
      {(!isTitleShown || control) && (
        <header>
          <div>
            {!isTitleShown && (
              <h1>
                <Icon icon={icon} width={20} />
                {title}
              </h1>
            )}
            {description && <p>{description}</p>}
          </div>
          {control}
        </header>
      )}
      {children}
    </section>
  )
}
