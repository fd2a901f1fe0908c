import { useEffect, useState } from 'react'
import {
  type AppDiscoveryRequest,
  appInstalledEvent,
  pendingDiscoveryKey,
} from '../../apps/discovery/appDiscoveryRequest.ts'
import { QuenzoGuideMascot } from '../../mascot/QuenzoGuideMascot.tsx'
import { useTranslation } from '../../texts/useTranslation.ts'
import { aboveAll } from '../../ui/controls/back/OverlayBackManager.ts'
import { OverlayDepth, useOverlayBack } from '../../ui/controls/back/useOverlayBack.tsx'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import type { Spotlight } from '../spotlight/findTourTarget.ts'
import { GuideLayer } from '../spotlight/GuideLayer.tsx'
import { discoveryTargets } from './discoveryTargets.ts'
import { useDiscoveryTarget } from './useDiscoveryTarget.ts'

const isText = (value: unknown) => typeof value === 'string'

/** Reads the request stored for this tab, which survives a reload. */
function readPending(): AppDiscoveryRequest | undefined {
  try {
    const stored = JSON.parse(sessionStorage.getItem(pendingDiscoveryKey) ?? 'null')
    return isText(stored?.appName) && isText(stored.location) ? stored : undefined
  } catch {
    return undefined
  }
}

function forgetPending() {
  try {
    sessionStorage.removeItem(pendingDiscoveryKey)
  } catch {
    // Without storage, no request is stored.
  }
}

/** Points at the place of an App that has just been installed. */
export function AppDiscoveryGuide() {
  const [request, setRequest] = useState(readPending)
  useEffect(() => {
    const receive = (event: Event) => event instanceof CustomEvent && setRequest(event.detail)
    window.addEventListener(appInstalledEvent, receive)
    return () => window.removeEventListener(appInstalledEvent, receive)
  }, [])
  const end = () => {
    forgetPending()
    setRequest(undefined)
  }
  const isKnown = request !== undefined && Object.hasOwn(discoveryTargets, request.location)
  useEffect(() => {
    if (request && !isKnown) forgetPending()
  }, [request, isKnown])
  return request && isKnown && <Discovery key={JSON.stringify(request)} request={request} onEnd={end} />
}

interface DiscoveryProps {
  request: AppDiscoveryRequest
  onEnd: () => void
}

function Discovery({ request, onEnd }: DiscoveryProps) {
  const spotlight = useDiscoveryTarget(request.location, onEnd)
  return (
    spotlight && (
      <OverlayDepth by={aboveAll}>
        <DiscoveryLayer request={request} spotlight={spotlight} onEnd={onEnd} />
      </OverlayDepth>
    )
  )
}

function DiscoveryLayer({ request, spotlight, onEnd }: DiscoveryProps & { spotlight: Spotlight }) {
  const { t } = useTranslation()
  const { appName, location } = request
  const { left, top, width, height } = spotlight
  const title = t('marketplace-discovery-title', { name: appName })
  useOverlayBack(true, onEnd)
  // On phones, the text is as wide as the drawer and would cover its last entries.
  const isCovered = window.innerWidth <= 640 && top + height > window.innerHeight - 190
  return (
    <GuideLayer
      label={title}
      spotlight={spotlight}
      pointer={{ x: left + Math.max(12, 0.38 * width), y: top + Math.max(12, 0.46 * height) }}
      onKeyDown={(event) => {
        if (event.key === 'Escape') onEnd()
        // Keeps the focus out of the page below.
        if (event.key === 'Tab') event.preventDefault()
      }}
    >
      <QuenzoGuideMascot
        placement="compact"
        animation="notify"
        playKey={`${appName}:${location}`}
        followPointer
      />
      <div className="guide-words" style={isCovered ? { bottom: window.innerHeight - top + 12 } : undefined}>
        <h2>{title}</h2>
        <p>{t(`marketplace-discovery-${location}`)}</p>
        <footer>
          <Button variant="primary" size="sm" autoFocus className="ms-auto" onClick={onEnd}>
            {t('marketplace-discovery-done')}
          </Button>
        </footer>
      </div>
    </GuideLayer>
  )
}
