import './toolbar.css'
import { useReadOnly } from 'platejs/react'
import { memo, type ReactNode, use } from 'react'
import { createPortal } from 'react-dom'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { onDemand } from '../../ui/onDemand.tsx'
import { EditorHostContext } from './EditorHostContext.ts'
import { Toolbar } from './Toolbar.tsx'

/** They load after the text is painted, into a place that is kept free. */
const FixedToolbarButtons = onDemand(
  async () => (await import('./FixedToolbarButtons.tsx')).FixedToolbarButtons,
)
const MobileToolbarMenu = onDemand(async () => (await import('./FixedToolbarButtons.tsx')).MobileToolbarMenu)

/** The formatting bar of an editor, with the buttons of the composer around it. */
export const FixedToolbar = memo(function FixedToolbar() {
  const isReadOnly = useReadOnly()
  const isWide = useMediaQuery(wideScreen)
  const host = use(EditorHostContext)
  const { expanded, contained, fullscreenAction, documentActions, onEnterEdit } = host ?? {}

  if (isReadOnly) {
    const actions = documentActions || fullscreenAction
    if (!onEnterEdit && !actions) return null
    return (
      <ToolbarInPlace>
        {onEnterEdit && <EditButton onClick={onEnterEdit} />}
        {actions}
      </ToolbarInPlace>
    )
  }
  if (!isWide && contained) {
    return host?.mobileToolbarPortal && createPortal(<MobileToolbarMenu />, host.mobileToolbarPortal)
  }
  return (
    <ToolbarInPlace>
      <div className="toolbar-format" data-editor-format-actions inert={host?.isWaiting}>
        <FixedToolbarButtons isCompact={!isWide} isExpanded={expanded} />
      </div>
      <div className="toolbar-document" data-editor-document-actions>
        {fullscreenAction}
        {documentActions}
      </div>
    </ToolbarInPlace>
  )
})

/** A toolbar in the composer's place for it, or else above the text. */
function ToolbarInPlace({ children }: { children: ReactNode }) {
  const { t } = useTranslation()
  const host = use(EditorHostContext)
  const bar = (
    <Toolbar
      aria-label={t('toolbar')}
      className="fixed-toolbar"
      data-place={host?.expanded ? 'expanded' : host?.contained ? 'contained' : 'inline'}
    >
      {children}
    </Toolbar>
  )
  if (!host) return bar
  return host.toolbarPortal && createPortal(bar, host.toolbarPortal)
}

function EditButton({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation()
  return (
    <IconButton
      icon="tabler:edit"
      containerSize={32}
      aria-label={t('edit')}
      tooltip={<>{t('edit')} · E</>}
      onClick={onClick}
    />
  )
}
