import { type ReactNode, useMemo } from 'react'
import { RemoteViewRenderer } from '../../../apps/remoteView/RemoteViewRenderer.tsx'
import type { DevSnapshot } from '../../../contracts/apps/development/devMessages.ts'
import type { RemoteViewEvent } from '../../../contracts/apps/remoteView/remoteView.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { snapshotIconResolver } from './snapshotResources.ts'

interface WorkspacePreviewProps {
  /** The running build. */
  snapshot?: DevSnapshot
  /** The last page rendered by the App. */
  preview?: unknown
  onEvent: (event: RemoteViewEvent) => void
  /** Shown instead of the preview if the App has its own HTML page. */
  children: ReactNode
}

/** A preview of the App's page. */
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
        // The preview is light in both themes.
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
