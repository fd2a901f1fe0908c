import { useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { useCompanionDialog } from '../../companion/useCompanion.ts'
import { type OnboardingState, tourSteps } from '../../contracts/onboarding/onboardingState.ts'
import { QuenzoGuideMascot } from '../../mascot/QuenzoGuideMascot.tsx'
import { touchScreen, useMediaQuery } from '../../platform/useMediaQuery.ts'
import { focusPage } from '../../shell/layout/focusPage.ts'
import {
  useCompleteOnboarding,
  useDismissOnboarding,
  usePauseOnboarding,
} from '../../stores/onboarding/onboardingMutations.ts'
import { chineseOrEnglish } from '../../texts/language.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { GuideLayer } from '../spotlight/GuideLayer.tsx'
import { revealSidebar } from '../spotlight/revealSidebar.ts'
import { TourCaption } from './TourCaption.tsx'
import { englishByTouch, tourCaptions } from './tourCaptions.ts'
import { placeOfStep } from './tourStepTable.ts'
import { useSpotlight } from './useSpotlight.ts'
import { useTourInput } from './useTourInput.ts'
import { WelcomeCard } from './WelcomeCard.tsx'

interface TourStepsProps {
  state: OnboardingState
  onStop: () => void
}

const openMenu = (isOpen: boolean) =>
  window.dispatchEvent(new CustomEvent('quenzo:onboarding-menu', { detail: isOpen }))

const ids: readonly string[] = tourSteps
const nextStep = (step: string) => tourSteps[ids.indexOf(step) + 1] ?? 'complete'

/** The running tour. Continues with the last saved step. */
export function TourSteps({ state, onStop }: TourStepsProps) {
  const { language } = useTranslation()
  const isTouched = useMediaQuery(touchScreen)
  const captionLanguage = chineseOrEnglish(language)
  const captions = captionLanguage === 'en' && isTouched ? englishByTouch : tourCaptions[captionLanguage]
  const { pathname } = useLocation()
  const navigate = usePageNavigate()
  const [step, setStep] = useState(state.step || 'welcome')
  const [isMenuOpen, setMenuOpen] = useState(false)
  const frame = useRef<HTMLIFrameElement>(null)
  const pause = usePauseOnboarding()
  const dismiss = useDismissOnboarding()
  const complete = useCompleteOnboarding()

  // The menu returns the focus to its button, which would keep its focus ring.
  useEffect(() => focusPage, [])

  const { route, targets } = placeOfStep(step, state, isMenuOpen)
  // biome-ignore lint/correctness/useExhaustiveDependencies: only on entering a step
  useEffect(() => {
    if (route && route !== window.location.pathname) void navigate(route)
  }, [step])
  const isAtHomepage = step === 'homepage'
  useEffect(() => {
    if (!isAtHomepage) return
    return () => {
      openMenu(false)
      setMenuOpen(false)
    }
  }, [isAtHomepage])
  useEffect(() => revealSidebar(isAtHomepage), [isAtHomepage])
  const { open: openCompanions, close: closeCompanions } = useCompanionDialog()
  useEffect(() => {
    if (step !== 'companions') return
    openCompanions()
    return closeCompanions
  }, [step, openCompanions, closeCompanions])
  const isOnBlog = step === 'homepage-content' && state.username !== undefined
  const spotlight = useSpotlight(step, targets, isOnBlog ? frame : undefined)

  function next() {
    if (step === 'complete') {
      onStop()
      void navigate('/')
      return complete.mutate()
    }
    if (step === 'homepage' && !isMenuOpen) {
      setMenuOpen(true)
      return openMenu(true)
    }
    const following = nextStep(step)
    setStep(following)
    pause.mutate({ step: following, language })
  }

  function exit() {
    if (step !== 'welcome' && !window.confirm(captions.exit)) return false
    onStop()
    const left = tourSteps.find((known) => known === step) ?? 'welcome'
    dismiss.mutate({ step: left })
    return true
  }

  useTourInput({ onNext: next, onExit: exit })
  useOverlayBack(true, exit, pathname)

  const isWelcome = step === 'welcome'
  return (
    <GuideLayer
      label={captions.title}
      data-onboarding-step={step}
      data-about={`${step} ${isMenuOpen}`}
      spotlight={spotlight}
      pointer={isWelcome ? undefined : pointerOf(spotlight)}
      page={
        isOnBlog && (
          <iframe
            ref={frame}
            className="guide-page"
            title={captions.title}
            src={`/@${encodeURIComponent(state.username ?? '')}`}
          />
        )
      }
    >
      <QuenzoGuideMascot
        placement={isWelcome ? 'welcome' : 'compact'}
        animation={isWelcome ? 'welcome' : step === 'complete' ? 'wink' : 'idle'}
        playKey={step}
        followPointer={step !== 'homepage'}
      />
      {isWelcome ? (
        <WelcomeCard captions={captions} />
      ) : (
        <TourCaption step={step} captions={captions} state={state} spotlight={spotlight} />
      )}
    </GuideLayer>
  )
}

function pointerOf(spotlight: ReturnType<typeof useSpotlight>) {
  if (!spotlight) return { x: 0.72 * window.innerWidth, y: 0.48 * window.innerHeight }
  const { left, top, width, height } = spotlight
  return { x: left + Math.min(0.72 * width, width - 20), y: top + Math.min(0.64 * height, height - 18) }
}
