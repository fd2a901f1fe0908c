import { useSyncExternalStore } from 'react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../../ui/icons/Icon.tsx'

function subscribe(onChange: () => void) {
  window.addEventListener('scroll', onChange, { passive: true })
  return () => window.removeEventListener('scroll', onChange)
}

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
      // Without `behavior`, the stylesheet decides, which respects reduced motion.
      onClick={() => window.scrollTo({ top: 0 })}
    >
      <Icon icon="tabler:arrow-up" width={20} />
    </button>
  )
}
