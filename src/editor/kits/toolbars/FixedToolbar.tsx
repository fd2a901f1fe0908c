import './toolbars.css'
import { useEditorReadOnly } from 'platejs/react'
import { memo, type ReactNode, use, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { idleTime } from '../../../platform/idleTime.ts'
import { useMediaQuery, wideScreen } from '../../../platform/useMediaQuery.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { onDemand } from '../../../ui/onDemand.tsx'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'
import { Toolbar } from '../../tools/toolbar/Toolbar.tsx'

/** They load when the text is painted, into a place that is kept free. */
async function loadButtons() {
  await idleTime()
  return import('./FixedToolbarButtons.tsx')
}
const FixedToolbarButtons = onDemand(async () => (await loadButtons()).FixedToolbarButtons)
const MobileToolbarMenu = onDemand(async () => (await loadButtons()).MobileToolbarMenu)

/** The formatting bar of an editor, with the buttons of the composer around it. */
export const FixedToolbar = memo(function FixedToolbar() {
  const isReadOnly = useEditorReadOnly()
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
      <div className="toolbar-format" data-editor-format-actions inert={host?.isLocked}>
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
  const isReading = useEditorReadOnly()
  const isWide = useMediaQuery(wideScreen)
  const isGrowing = useGrowth(isReading)
  const bar = (
    <Toolbar
      aria-label={t('toolbar')}
      className="fixed-toolbar"
      data-place={host?.expanded ? 'expanded' : host?.contained ? 'contained' : 'inline'}
      data-reading={isReading || undefined}
      data-growing={isGrowing || undefined}
      data-mobile-editor-toolbar={!isWide || undefined}
    >
      {children}
    </Toolbar>
  )
  if (!host) return bar
  return host.toolbarPortal && createPortal(bar, host.toolbarPortal)
}

/** Milliseconds, a little more than the transition takes. */
const growingTime = 520

/** Whether reading has just turned into editing. At all other times the bar changes at once. */
function useGrowth(isReading: boolean): boolean {
  const [was, setWas] = useState({ isReading, isGrowing: false })
  if (was.isReading !== isReading) setWas({ isReading, isGrowing: !isReading })
  const { isGrowing } = was
  useEffect(() => {
    if (!isGrowing) return
    const timer = setTimeout(() => setWas((last) => ({ ...last, isGrowing: false })), growingTime)
    return () => clearTimeout(timer)
  }, [isGrowing])
  return isGrowing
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
