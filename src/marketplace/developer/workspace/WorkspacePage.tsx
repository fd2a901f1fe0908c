/*
 * Shows what is known about a paired App: its connection status, open permission questions,
 * errors, the running build and a preview. All data and actions come from the `workspace` object,
 * so this page keeps no state. Its sections depend on separate parts of that object and can appear
 * together, for example a pending build's permissions above the inspector of the build that is
 * still running. Without pairing details, an alert takes the place of the status and the preview.
 */
import '../../detail/detail.css'
import { useAppTitle } from '../../../apps/page/useAppTitle.ts'
import { openToolbarView } from '../../../apps/windows/openToolbarView.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { LoadingIcon } from '../../../ui/controls/loading/LoadingIcon.tsx'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { ScrollArea } from '../../../ui/controls/scrollArea/ScrollArea.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import type { DevConnectionState } from '../connection/DevConnection.ts'
import type { useWorkspace } from './useWorkspace.ts'
import { WorkspacePreview } from './WorkspacePreview.tsx'
import { Diagnostics, Inspector, PermissionReview } from './WorkspaceSections.tsx'

/**
 * Statuses that are not listed get no tone and appear as a neutral chip.
 */
const tones: Partial<Record<DevConnectionState['status'], string>> = {
  ready: 'success',
  failed: 'danger',
  connecting: 'warning',
  building: 'warning',
}

function StatusChip({ status }: Pick<DevConnectionState, 'status'>) {
  const { t } = useTranslation()
  const tone = tones[status]
  // The warning tone also selects the spinner, so `connecting` and `building` show one and the
  // others a dot. Giving a further status this tone would make it spin too.
  return (
    <span className="dev-chip" data-tone={tone} role="status">
      {tone === 'warning' ? <LoadingIcon size={12} /> : <span className="dev-dot" data-tone={tone} />}
      {t(`extension-dev-status-${status}`)}
    </span>
  )
}

interface WorkspacePageProps {
  workspace: ReturnType<typeof useWorkspace>
  /** Shows the App's own page instead of this one. */
  onOpenView: () => void
}

/** The status, permissions and preview of an App under development. */
export function WorkspacePage({ workspace, onOpenView }: WorkspacePageProps) {
  const { t, language } = useTranslation()
  // Restores the title after the App's own page has changed it.
  useAppTitle(t('developer-entry'))
  const { pairing, state, preview, activities, view, confirm, emit } = workspace
  const { status, diagnostics, active } = state
  // A view with this surface opens through `openToolbarView`, other views take the place of this
  // page.
  const isInWindow = view?.item.surface === 'app/toolbar'

  // `onOpenView` makes the parent swap this page for the App's own one. The promise of
  // `openToolbarView` is not awaited, so the click handler returns at once.
  function openView() {
    if (view && isInWindow) void openToolbarView(view, language)
    else onOpenView()
  }

  // The button for the App's view is passed to the preview as children, which are shown while the
  // App has not rendered a preview. It is disabled when the view needs a window and the status is
  // not `ready`. A view that replaces this page can be opened in other statuses too.
  return (
    <ScrollArea className="h-full" fixMobileTopBar>
      <div className="dev-page">
        <PageLink to="/apps/developer" className="marketplace-back">
          <Icon icon="arrow-left" width={16} />
          {t('developer-back')}
        </PageLink>
        <header>
          <h1>
            <Icon icon="code" width={26} />
            {t('developer-workspace-title')}
          </h1>
          <p className="dev-lead">{t('developer-workspace-description')}</p>
          <div className="dev-chips">
            <span className="dev-chip">
              {pairing ? <code>{pairing.appId}</code> : t('extension-dev-invalid')}
            </span>
            {pairing && <StatusChip status={status} />}
          </div>
        </header>
        {!pairing && (
          <p role="alert" className="dev-card" data-tone="danger">
            {t('extension-dev-invalid-details')}
          </p>
        )}
        <PermissionReview state={state} onConfirm={confirm} />
        {diagnostics.length > 0 && <Diagnostics diagnostics={diagnostics} />}
        {active && <Inspector snapshot={active} activities={activities} />}
        {pairing && (
          <WorkspacePreview snapshot={active} preview={preview} onEvent={emit}>
            {view && (
              <>
                <p>{t('extension-dev-custom-view-ready')}</p>
                <Button variant="primary" disabled={isInWindow && status !== 'ready'} onClick={openView}>
                  {t('extension-dev-open-custom-view')}
                </Button>
              </>
            )}
          </WorkspacePreview>
        )}
      </div>
    </ScrollArea>
  )
}
