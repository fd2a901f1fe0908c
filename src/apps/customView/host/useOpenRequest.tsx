import { useState } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { ViewBar } from './ViewBar.tsx'

interface OpenRequest {
  /** All of it is shown: an address can carry away what the App knows. */
  address: string
  open: () => void
}

export const linkRequest = (url: string): OpenRequest => ({
  address: url,
  open: () => window.open(url, '_blank', 'noopener,noreferrer'),
})

/** Asks whether something may open that a view wants to open. The page can't see whether its user has pressed inside. */
export function useOpenRequest(title: string) {
  const { t } = useTranslation()
  const [request, setRequest] = useState<OpenRequest>()
  const close = () => setRequest(undefined)
  const bar = request && (
    <ViewBar
      text={t('app-wants-to-open', { app: title, address: request.address })}
      action={t('open')}
      onAction={() => {
        close()
        request.open()
      }}
      onClose={close}
    />
  )
  // Another address must not take the place of the one that is being read.
  return { bar, ask: (asked: OpenRequest) => setRequest((current) => current ?? asked) }
}
