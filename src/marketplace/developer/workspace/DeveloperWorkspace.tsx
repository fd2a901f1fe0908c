/*
 * Switches between the App's own page and the workspace page around it. `useWorkspace` supplies
 * the connection and the view, and both pages use that same object, so changing pages here does
 * not call for a new connection.
 */
import '../developer.css'
import { SidebarCustomView } from '../../../apps/customView/SidebarCustomView.tsx'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Button } from '../../../ui/controls/buttons/Button.tsx'
import { Icon } from '../../../ui/icons/Icon.tsx'
import { useOfferedView } from './useOfferedView.ts'
import { useWorkspace } from './useWorkspace.ts'
import { WorkspacePage } from './WorkspacePage.tsx'

/** Runs an App under development as if it were installed. */
export function DeveloperWorkspace({ pairingHash }: { pairingHash: string }) {
  const { t } = useTranslation()
  const workspace = useWorkspace(pairingHash)
  const { view, state } = workspace
  const { isOpen, setOpen } = useOfferedView(view, state.status === 'ready')
  // Without a view there is nothing to open, so the workspace page is shown even if `isOpen` is
  // still true.
  if (!view || !isOpen) return <WorkspacePage workspace={workspace} onOpenView={() => setOpen(true)} />
  return (
    <div className="dev-view">
      <SidebarCustomView {...view} />
      <Button size="sm" className="dev-view-back" onClick={() => setOpen(false)}>
        <Icon icon="code" width={16} />
        {t('developer-workspace-title')}
      </Button>
    </div>
  )
}
