/*
 * Renders the shown companion as the whole page and keeps its desktop window in step through
 * desktopShell. With a companion the window is reported as visible; without one the page renders
 * nothing and reports it as hidden. Each call to the shell is optional, so the page also renders
 * where there is no shell.
 */
import './desktopCompanion.css'
import { type CSSProperties, useEffect, useLayoutEffect } from 'react'
import { desktopShell } from '../../platform/desktopShell.ts'
import { textIn } from '../../texts/textPair.ts'
import { useLanguageTag } from '../catalogue/companionLanguage.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'
import { useCompanionClickAction } from '../settings/companionClickAction.ts'
import { useShownCompanion } from '../state/useShownCompanion.ts'
import { useCompanion } from '../useCompanion.ts'

/** The page of the companion's own desktop window. A click brings the main window to the front. */
export function DesktopCompanionPage() {
  const text = textIn(useLanguageTag())
  const companion = useShownCompanion()
  const { refresh } = useCompanion()
  const action = useCompanionClickAction()

  // The effect below depends on this boolean rather than on the companion, so a change of name or
  // size doesn't hide the window and show it again.
  const isVisible = companion !== undefined
  useEffect(() => {
    desktopShell()?.setCompanionVisible?.(isVisible)
    // Also runs when the page unmounts, so that no empty window stays visible.
    return () => desktopShell()?.setCompanionVisible?.(false)
  }, [isVisible])
  // The arrow function returns the result of onCompanionRefresh, which React then uses as the
  // effect's cleanup.
  useEffect(() => desktopShell()?.onCompanionRefresh?.(() => void refresh()), [refresh])
  // The desktop application's styles use this attribute too.
  useLayoutEffect(() => {
    // A layout effect sets the attribute before the browser paints, so the page's first picture
    // already has the matching styles.
    const { dataset } = document.documentElement
    dataset.quenzoDesktopCompanion = 'true'
    return () => {
      delete dataset.quenzoDesktopCompanion
    }
  }, [])

  // Has to follow the hooks: their order stays the same, and the effect above can still report
  // that nothing is shown.
  if (!companion) return null
  const { speciesId, form, name, size, animationsEnabled } = companion
  return (
    <main
      aria-label={name}
      className="desktop-companion"
      style={{ '--companion-display-size': `${size}px` } as CSSProperties}
    >
      <CompanionMedia speciesId={speciesId} form={form} alt={name} animate={animationsEnabled} />
      <button
        type="button"
        title={
          action === 'chat'
            ? text({ en: 'Open AI chat', zh: '打开 AI 聊天' })
            : text({ en: 'Open Quenzo', zh: '打开 Quenzo' })
        }
        onClick={() => desktopShell()?.focusMainWindow?.(action)}
      >
        {name}
      </button>
    </main>
  )
}
