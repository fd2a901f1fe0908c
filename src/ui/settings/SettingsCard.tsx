import './settingsCard.css'
import { type ReactNode, use } from 'react'
import { classes } from '../controls/classes.ts'
import { Icon } from '../icons/Icon.tsx'
import { TabTitleShown } from './TabTitleShown.ts'

interface SettingsCardProps {
  icon: string
  title: string
  description?: string
  className?: string
  /** Stands at the end of the header. */
  control?: ReactNode
  children: ReactNode
}

/** The frame in which a tab shows itself. */
export function SettingsCard({ icon, title, description, className, control, children }: SettingsCardProps) {
  const isTitleShown = use(TabTitleShown)
  return (
    <section data-settings-card className={classes('settings-card', className)}>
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
