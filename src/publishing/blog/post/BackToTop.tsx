import { useSyncExternalStore } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../../ui/icons/Icon.tsx'

function subscribe(onChange: () => void) {
  window.addEventListener('scroll', onChange, { passive: true })
  return () => window.removeEventListener('scroll', onChange)
}

/** Far enough down that the way back is long. */
const isFarDown = () => window.scrollY > Math.min(720, window.innerHeight * 0.72)

export function BackToTop() {
  const { t } = useTranslation()
  const isShown = useSyncExternalStore(subscribe, isFarDown)
  if (!isShown) return null
  return (
    <button
      type="button"
      className="back-to-top"
      aria-label={t('back-to-top')}
      title={t('back-to-top')}
      // The page's own style decides whether scrolling is smooth: some people asked for no motion.
      onClick={() => window.scrollTo({ top: 0 })}
    >
      <Icon icon="tabler:arrow-up" width={20} />
    </button>
  )
}
