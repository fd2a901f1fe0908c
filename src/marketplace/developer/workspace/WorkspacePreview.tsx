import { type ReactNode, useMemo } from 'react'
import { RemoteViewRenderer } from '../../../apps/remoteView/RemoteViewRenderer.tsx'
import type { DevSnapshot } from '../../../contracts/apps/development/devMessages.ts'
import type { RemoteViewEvent } from '../../../contracts/apps/remoteView/remoteView.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { snapshotIconResolver } from './snapshotResources.ts'

interface WorkspacePreviewProps {
  /** The build that runs. */
  snapshot?: DevSnapshot
  /** The page that the App has drawn last. */
  preview?: unknown
  onEvent: (event: RemoteViewEvent) => void
  /** Stands in for a page that the App brings along. */
  children: ReactNode
}

/** The App's page. */
export function WorkspacePreview({ snapshot, preview, onEvent, children }: WorkspacePreviewProps) {
  const { t } = useTranslation()
  const resolveResource = useMemo(() => snapshot && snapshotIconResolver(snapshot), [snapshot])
  return (
    <section>
      <div className="dev-card-head">
        <h2>{t('extension-dev-preview')}</h2>
        {snapshot && <code className="dev-note">{snapshot.snapshotId}</code>}
      </div>
      {preview !== undefined ? (
        // Light in both themes, with all that it holds.
        <div className="light dev-preview">
          <RemoteViewRenderer
            snapshot={preview}
            onEvent={onEvent}
            resolveResource={resolveResource}
            invalidMessage={t('extension-dev-invalid-view')}
          />
        </div>
      ) : (
        <div className="dev-preview dev-preview-empty">{children || t('extension-dev-preview-empty')}</div>
      )}
    </section>
  )
}
