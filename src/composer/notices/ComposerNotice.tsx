import type { ReactNode } from 'react'
import './notices.css'

interface ComposerNoticeProps {
  text: string
  /** Buttons. */
  children?: ReactNode
}

/** A line above the text, for what the writer should know or decide. */
export const ComposerNotice = ({ text, children }: ComposerNoticeProps) => (
  <div className="composer-notice" role="status">
    <p>{text}</p>
    {children && <div>{children}</div>}
  </div>
)
