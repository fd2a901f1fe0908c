import './notices.css'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { NoticeCard } from './NoticeCard.tsx'
import type { Notice } from './notice.ts'

/** Its detail is a notice to show once. */
const previewEvent = 'quenzo:floating-notification-preview'

const isNotice = (detail: unknown): detail is Notice =>
  typeof detail === 'object' && detail !== null && 'id' in detail && 'message' in detail

/** The stack of notices over the page: its children first, then one that another part shows once. */
export function NoticeHost({ children }: { children?: ReactNode }) {
  const [preview, setPreview] = useState<Notice>()
  useEffect(() => {
    const show = (event: Event) => {
      if (event instanceof CustomEvent && isNotice(event.detail)) setPreview(event.detail)
    }
    window.addEventListener(previewEvent, show)
    return () => window.removeEventListener(previewEvent, show)
  }, [])
  const host = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { style } = document.documentElement
    const watch = new ResizeObserver(([entry]) =>
      style.setProperty('--notices-height', `${entry?.contentRect.height ?? 0}px`),
    )
    if (host.current) watch.observe(host.current)
    return () => {
      watch.disconnect()
      style.removeProperty('--notices-height')
    }
  }, [])
  const hide = () => setPreview(undefined)
  return (
    <div ref={host} className="notice-host">
      {children}
      {preview && <NoticeCard notice={preview} onAction={hide} onDismiss={hide} />}
    </div>
  )
}
