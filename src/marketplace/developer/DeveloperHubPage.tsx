import { useLocation } from 'react-router'
import { DeveloperLanding } from './landing/DeveloperLanding.tsx'
import { DeveloperWorkspace } from './workspace/DeveloperWorkspace.tsx'

/** For people who make Apps: how to begin, or the App that the address is paired with. */
export function DeveloperHubPage() {
  const { hash } = useLocation()
  return hash.length > 1 ? <DeveloperWorkspace key={hash} pairingHash={hash} /> : <DeveloperLanding />
}
