import { useEffect, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'

/** Milliseconds. */
const interval = 250

/** Progress of an installation. The time starts when it mounts. */
export function InstallationProgress({ label }: { label: string }) {
  const { t } = useTranslation()
  const seconds = useElapsedSeconds()
  return (
    <div role="status" aria-live="polite" className="installation-progress">
      <div>
        <b>{label}</b>
        {/* Hidden from screen readers, which would announce it every second. */}
        <span aria-hidden="true">{t('marketplace-progress-elapsed', { seconds })}</span>
      </div>
      <progress aria-label={label} />
      <p>{t('marketplace-progress-description')}</p>
    </div>
  )
}

function useElapsedSeconds(): number {
  const [startedAt] = useState(Date.now)
  const [now, setNow] = useState(startedAt)
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), interval)
    return () => clearInterval(timer)
  }, [])
  return Math.max(0, Math.floor((now - startedAt) / 1000))
}
