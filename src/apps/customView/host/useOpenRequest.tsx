import { useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { ViewBar } from './ViewBar.tsx'

interface OpenRequest {
  /** Shown in full, because the App could send data in a URL. */
  address: string
  open: () => void
}

export const linkRequest = (url: string): OpenRequest => ({
  // As the browser will read it: leading spaces, for example, could hide the host.
  address: new URL(url).href,
  open: () => window.open(url, '_blank', 'noopener,noreferrer'),
})

/** Asks the user before a view opens a link or an App. The page can't tell whether they have clicked inside the view. */
export function useOpenRequest(title: string) {
  const { t } = useTranslation()
  const [request, setRequest] = useState<OpenRequest>()
  const close = () => setRequest(undefined)
  const gap = '\0'
  const [before, after] = t('app-wants-to-open', { app: title, address: gap }).split(gap)
  const bar = request && (
    <ViewBar
      text={
        <>
          <span>{before}</span>
          <bdi dir="ltr">{request.address}</bdi>
          <span>{after}</span>
        </>
      }
      action={t('open')}
      onAction={() => {
        close()
        request.open()
      }}
      onClose={close}
    />
  )
  // Don't replace an address while the user is reading it.
  return { bar, ask: (asked: OpenRequest) => setRequest((current) => current ?? asked) }
}
