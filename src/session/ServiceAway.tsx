import { ServiceAwayMessage } from '../ui/controls/loading/ServiceAwayMessage.tsx'

/** Shown while nobody knows whether the user is signed in. */
export const ServiceAway = () => (
  <main className="h-dvh overflow-y-auto bg-background">
    <ServiceAwayMessage />
  </main>
)
