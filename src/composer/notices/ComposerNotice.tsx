import type { ReactNode } from 'react'
import './notices.css'

interface ComposerNoticeProps {
  text: string
  /** Scrolls away with the text. Otherwise it stays above it. */
  isRead?: boolean
  /** Buttons. */
  children?: ReactNode
}

/** A line above the text, for what the writer should know or decide. */
export const ComposerNotice = ({ text, isRead, children }: ComposerNoticeProps) => (
  <div className="composer-notice" data-read={isRead || undefined} role="status">
    <p>{text}</p>
    {children && <div>{children}</div>}
  </div>
)
