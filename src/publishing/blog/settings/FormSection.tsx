import { type ReactNode, useId } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'

interface FormSectionProps {
  number: string
  /** A translation key. Its description has the key with "-description" appended. */
  title: string
  action?: ReactNode
  children: ReactNode
}

export function FormSection({ number, title, action, children }: FormSectionProps) {
  const { t } = useTranslation()
  const id = useId()
  return (
    <section className="blog-settings-section" aria-labelledby={id}>
      <div>
        <small className="text-muted">{number}</small>
        <h2 id={id}>{t(title)}</h2>
        <p className="text-muted">{t(`${title}-description`)}</p>
        {action}
      </div>
      <div>{children}</div>
    </section>
  )
}
