import { useEffect, useState } from 'react'
import { type OnboardingState, tourSteps } from '../../contracts/onboarding/onboardingState.ts'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import type { Spotlight } from '../spotlight/findTourTarget.ts'
import type { tourCaptions } from './tourCaptions.ts'
import { useTypedText } from './useTypedText.ts'

interface TourCaptionProps {
  step: string
  captions: (typeof tourCaptions)['en']
  state: OnboardingState
  spotlight?: Spotlight
}

/** The mascot's text for a step, in English or Chinese. */
export function TourCaption({ step, captions, state, spotlight }: TourCaptionProps) {
  const { t } = useTranslation()
  const isWide = useMediaQuery(wideScreen)
  const canPublish = state.demoMode === 'publish'
  const isLast = step === 'complete'
  const text = wordsOf()
  const typed = useTypedText(text)

  function wordsOf() {
    if (step === 'publish' && canPublish) return captions.publishEmpty
    if (isLast && !isWide) return spotlight ? captions.completeOnPhone : captions.completeWithoutAi
    const known = tourSteps.find((one) => one === step)
    return (known && captions.steps[known]) ?? ''
  }

  return (
    <>
      {step === 'publish' && spotlight && (
        <PublishMenu
          spotlight={spotlight}
          label={t(canPublish ? 'publish-to-profile' : 'remove-from-profile')}
        />
      )}
      <div className="guide-words" data-above={isLow(spotlight) || undefined}>
        {/* Screen readers get the whole text at once, not each typed letter. */}
        <p className="sr-only">{text}</p>
        <p aria-hidden="true" dir="ltr" className="tour-typed">
          {typed}
          {typed !== text && '▍'}
        </p>
        <footer dir="ltr">
          <span>
            {isLast ? captions.finish : captions.next}
            <span className="block pointer-coarse:hidden">{captions.byKey}</span>
          </span>
          {!isLast && (
            <button type="button" data-tour-exit className="button" data-variant="ghost" data-size="sm">
              {captions.exitButton}
            </button>
          )}
        </footer>
      </div>
    </>
  )
}

/** Whether the text would cover the highlighted entry, as for the bottom bar on phones, and there is room above it. */
const isLow = (spotlight?: Spotlight) =>
  spotlight !== undefined && spotlight.top > Math.min(0.7 * window.innerHeight, window.innerHeight - 220)

/** In milliseconds. */
const menuDelay = 900

/** An inactive copy of the entry in a note's menu. */
function PublishMenu({ spotlight: { left, top }, label }: { spotlight: Spotlight; label: string }) {
  const [isShown, setShown] = useState(false)
  useEffect(() => {
    const timer = window.setTimeout(() => setShown(true), menuDelay)
    return () => window.clearTimeout(timer)
  }, [])
  if (!isShown) return null
  const place = {
    left: Math.min(left + 34, window.innerWidth - 210),
    top: Math.min(top + 48, window.innerHeight - 80),
  }
  return (
    <div className="tour-menu" style={place} dir="ltr" aria-hidden="true">
      {label}
    </div>
  )
}
