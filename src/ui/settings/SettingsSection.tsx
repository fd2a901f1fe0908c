import './settingsCard.css'
import { type ReactNode, useId } from 'react'

interface SettingsSectionProps {
  title: string
  description?: string
  /** `SettingsRow`s. */
  children: ReactNode
}

export function SettingsSection({ title, description, children }: SettingsSectionProps) {
  const id = useId()
  return (
    <section className="settings-section" aria-labelledby={id}>
      <h2 id={id}>{title}</h2>
      {description && <p className="settings-lead">{description}</p>}
      <div className="settings-rows">{children}</div>
    </section>
  )
}
