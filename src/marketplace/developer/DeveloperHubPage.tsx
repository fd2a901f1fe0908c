import { useLocation } from 'react-router'
import { DeveloperLanding } from './landing/DeveloperLanding.tsx'
import { DeveloperWorkspace } from './workspace/DeveloperWorkspace.tsx'

/** The page for App developers: an introduction, or the workspace if the URL contains a pairing. */
export function DeveloperHubPage() {
  const { hash } = useLocation()
  return hash.length > 1 ? <DeveloperWorkspace key={hash} pairingHash={hash} /> : <DeveloperLanding />
}
