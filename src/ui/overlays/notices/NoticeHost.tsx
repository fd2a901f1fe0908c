import './notices.css'
import { type ReactNode, useEffect, useState } from 'react'
import { NoticeCard } from './NoticeCard.tsx'
import type { Notice } from './notice.ts'

/** Its detail is a notice to show once. */
const previewEvent = 'quenzo:floating-notification-preview'

const isNotice = (detail: unknown): detail is Notice =>
  typeof detail === 'object' && detail !== null && 'id' in detail && 'message' in detail

/** The stack of notices below the title bar: its children first, then one that another part shows once. */
export function NoticeHost({ children }: { children?: ReactNode }) {
  const [preview, setPreview] = useState<Notice>()
  useEffect(() => {
    const show = (event: Event) => {
      if (event instanceof CustomEvent && isNotice(event.detail)) setPreview(event.detail)
    }
    window.addEventListener(previewEvent, show)
    return () => window.removeEventListener(previewEvent, show)
  }, [])
  const hide = () => setPreview(undefined)
  return (
    <div className="notice-host">
      {children}
      {preview && <NoticeCard notice={preview} onAction={hide} onDismiss={hide} />}
    </div>
  )
}
