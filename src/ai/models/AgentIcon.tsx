import { ProviderIcon } from './ProviderIcon.tsx'

/** The logo of an agent's runtime. Empty for the service itself. */
export function AgentIcon({ runtime }: { runtime: string }) {
  switch (runtime) {
    case 'codex':
      return <ProviderIcon provider="openai" />
    case 'deepseek':
      return <ProviderIcon provider="deepseek" />
    case 'pi':
      return <img src="/brands/pi.svg" alt="" className="brand-mark" />
    // Stored in conversations by older versions.
    case 'quenzo':
      return <img src="/logo.png" alt="" className="brand-mark" />
    default:
      return null
  }
}
