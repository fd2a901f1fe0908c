import type { ComponentType } from 'react'
import type { StoredAgentEvent } from '../../contracts/ai/chat.ts'

type Renderers = Record<string, ComponentType<{ event: StoredAgentEvent }>>

/** Components for harness-specific events, by key. */
const harnessExtensionRenderers: Renderers = {}

const longestData = 32_768

interface HarnessExtensionViewProps {
  events: readonly StoredAgentEvent[]
  renderers?: Renderers
}

/** Shows harness-specific events, as JSON if they have no renderer. */
export function HarnessExtensionView({
  events,
  renderers = harnessExtensionRenderers,
}: HarnessExtensionViewProps) {
  const latest = new Map<string, StoredAgentEvent>()
  for (const event of events) {
    const { key, runtime } = event.payload
    const isOwn = typeof key === 'string' && key.startsWith(`${runtime}.`)
    if (event.type !== 'harness.extension' || event.visibility !== 'user' || !isOwn) continue
    latest.set(`${key} ${event.itemId}`, event)
  }
  return [...latest].map(([id, event]) => {
    const { key, title, data } = event.payload
    const Renderer = renderers[String(key)]
    if (Renderer) return <Renderer key={id} event={event} />
    return (
      <details key={id} className="agent-extension">
        <summary>{String(title)}</summary>
        <pre className="agent-activity-output">{JSON.stringify(data, null, 2).slice(0, longestData)}</pre>
      </details>
    )
  })
}
