import './remoteView.css'
import './nodeStyles.css'
import { useId, useMemo } from 'react'
import type { RemoteViewNode } from '../../contracts/apps/remoteView/remoteNodes.ts'
import {
  parseRemoteView,
  type RemoteView,
  type RemoteViewEvent,
  remoteViewEventSchema,
} from '../../contracts/apps/remoteView/remoteView.ts'
import { RemoteNode } from './RemoteNode.tsx'
import type { RemotePage } from './RemotePage.ts'

interface RemoteViewRendererProps {
  snapshot: unknown
  onEvent?: (event: RemoteViewEvent) => void
  /** Returns an icon or picture if it is already loaded. */
  resolveResource?: RemotePage['resolveResource']
  invalidMessage?: string
  mode?: string
  direction?: string
}

function readView(snapshot: unknown): RemoteView | undefined {
  try {
    return parseRemoteView(snapshot)
  } catch {
    return undefined
  }
}

/** Renders the page that an App describes, using the client's own controls. */
export function RemoteViewRenderer({
  snapshot,
  onEvent,
  resolveResource = () => undefined,
  invalidMessage = 'This App view is unavailable.',
  mode = 'light',
  direction = 'auto',
}: RemoteViewRendererProps) {
  const instanceId = useId().replace(/[^\w-]/g, '')
  const view = useMemo(() => readView(snapshot), [snapshot])
  if (!view) {
    return (
      <div className="quenzo-remote-view-error" role="alert">
        {invalidMessage}
      </div>
    )
  }
  const { viewId, revision } = view
  function emit(node: RemoteViewNode, event: Pick<RemoteViewEvent, 'eventId' | 'name' | 'value'>) {
    const { data } = remoteViewEventSchema.safeParse({ viewId, revision, nodeId: node.id, ...event })
    if (data) onEvent?.(data)
  }
  const page = { revision, idPrefix: `remote-${instanceId}-${viewId}--`, resolveResource, emit }
  return (
    <div className="quenzo-remote-view" data-ui-mode={mode} data-ui-version={view.uiVersion} dir={direction}>
      <RemoteNode node={view.root} page={page} />
    </div>
  )
}
