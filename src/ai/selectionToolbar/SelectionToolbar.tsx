import './selectionToolbar.css'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import type { QuickToolSelection } from '../../contracts/agents/desktopBridge.ts'
import { DEFAULT_DESKTOP_SETTINGS } from '../../contracts/settings/desktopSettings.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { shownLanguage } from '../../texts/shownLanguage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiClient } from '../../transport/apiClient.ts'
import { buildAskInstruction, buildTranslateInstruction } from '../../transport/chat/quickToolAi.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { shownToolbarItems, type ToolbarItem } from './toolbarItems.ts'
import { useQuickAnswer } from './useQuickAnswer.ts'

/** The panel that is open below the toolbar. */
type Opened = 'translation' | 'qna' | 'menu' | undefined

const nothing: QuickToolSelection = { text: '', application: null }

/**
 * A small window of the desktop application, shown beside text that is selected in any other application. It translates
 * and copies the text, and answers questions about it.
 */
export function SelectionToolbar() {
  const { t } = useTranslation()
  const [selection, setSelection] = useState(nothing)
  const [opened, setOpened] = useState<Opened>()
  const [question, setQuestion] = useState('')
  const { answer, ask, stop, clear } = useQuickAnswer()
  const items = shownToolbarItems(selection.config ?? {})
  const box = useWindowSize(opened, items)
  useTransparentPage()

  useEffect(() => {
    const stopListening = desktopShell()?.onTextSelection?.((next) => {
      clear()
      setSelection(next)
      setOpened(undefined)
      setQuestion('')
    })
    const stopWhenHidden = () => {
      if (document.visibilityState === 'hidden') stop()
    }
    document.addEventListener('visibilitychange', stopWhenHidden)
    return () => {
      clear()
      stopListening?.()
      document.removeEventListener('visibilitychange', stopWhenHidden)
    }
  }, [clear, stop])

  function close() {
    stop()
    setOpened(undefined)
    void desktopShell()?.hideQuickTool?.()
  }

  async function use(item: ToolbarItem['key']) {
    if (!selection.text) return
    if (item === 'copy') {
      setOpened((shown) => (shown === 'menu' ? undefined : shown))
      await desktopShell()?.copyText?.(selection.text)
      close()
      return
    }
    clear()
    setOpened(item === opened ? undefined : item)
    if (item === 'translation' && opened !== item) {
      void ask(buildTranslateInstruction(shownLanguage()), selection.text)
    }
  }

  function submitQuestion() {
    if (question.trim() && !answer.isBusy)
      void ask(buildAskInstruction(question, shownLanguage()), selection.text)
  }

  function toggleMenu() {
    stop()
    setOpened(opened === 'menu' ? undefined : 'menu')
  }

  async function disableHere() {
    setOpened(undefined)
    const settings = await desktopShell()?.disableTextSelectionForCurrentApp?.()
    if (!settings) return close()
    const { desktopHotkeys } = await apiClient.config.get.query()
    const value = { ...DEFAULT_DESKTOP_SETTINGS, ...Object(desktopHotkeys), textSelectionToolbar: settings }
    // The settings may store a shortcut at the same time.
    await apiClient.config.set.mutate({ key: 'desktopHotkeys', value, options: ['textSelectionToolbar'] })
  }

  return (
    <main
      className="dark selection-toolbar"
      aria-label={t('text-selection-toolbar')}
      onMouseDown={({ target, currentTarget }) => {
        if (target === currentTarget) close()
      }}
      onKeyDown={({ key, nativeEvent }) => {
        if (key === 'Escape' && !isForInputMethod(nativeEvent)) close()
      }}
    >
      <div ref={box} className="selection-toolbar-box" data-opened={opened}>
        <div className="selection-toolbar-bar">
          <button type="button" title="Quenzo" aria-label="Quenzo" className="selection-toolbar-logo">
            <img src="/logo.png" alt="" width={24} height={24} />
          </button>
          <hr />
          {items.map(({ key, label, icon }) => (
            <button
              key={key}
              type="button"
              aria-pressed={key === 'copy' ? undefined : key === opened}
              onClick={() => void use(key)}
            >
              <Icon icon={icon} width={18} />
              {t(label)}
            </button>
          ))}
          <button
            type="button"
            title={t('more-actions')}
            aria-label={t('more-actions')}
            aria-haspopup="menu"
            aria-expanded={opened === 'menu'}
            onClick={toggleMenu}
          >
            <Icon icon="tabler:dots-vertical" width={18} className="rotate-90" />
          </button>
        </div>

        {opened === 'menu' && (
          <ToolbarMenu
            canDisable={selection.application !== null && selection.application !== undefined}
            // If saving fails, the next settings update restores the old state.
            onDisable={() => void disableHere().catch(() => {})}
          />
        )}
        {opened === 'translation' && (
          <Panel text={selection.text}>
            <div className="selection-toolbar-answer" role="status" aria-live="polite">
              <strong>{t('translation-result')}</strong>
              {answer.isBusy && !answer.text && (
                <span className="selection-toolbar-loading">
                  <LoadingIcon size={16} />
                  {t('loading')}
                </span>
              )}
              <AnswerText {...answer} />
            </div>
          </Panel>
        )}
        {opened === 'qna' && (
          <Panel text={selection.text}>
            <form
              onSubmit={(event) => {
                event.preventDefault()
                submitQuestion()
              }}
            >
              <textarea
                // biome-ignore lint/a11y/noAutofocus: the user has opened it to type
                autoFocus
                rows={2}
                aria-label={t('ask-quenzo-about-selection')}
                placeholder={t('ask-quenzo-about-selection')}
                value={question}
                onChange={({ target }) => setQuestion(target.value)}
                onKeyDown={(event) => {
                  if (event.key !== 'Enter' || event.shiftKey || isForInputMethod(event.nativeEvent)) return
                  event.preventDefault()
                  submitQuestion()
                }}
              />
              <button type="submit" aria-label={t('send')} disabled={!question.trim() || answer.isBusy}>
                {answer.isBusy ? <LoadingIcon size={18} /> : <Icon icon="tabler:arrow-up" width={18} />}
              </button>
            </form>
            {(answer.text || answer.error) && (
              <div className="selection-toolbar-answer" role="status" aria-live="polite">
                <AnswerText {...answer} />
              </div>
            )}
          </Panel>
        )}
      </div>
    </main>
  )
}

const Panel = ({ text, children }: { text: string; children: ReactNode }) => (
  <section className="selection-toolbar-panel">
    <blockquote dir="auto">{text}</blockquote>
    {children}
  </section>
)

const AnswerText = ({ text, error }: { text: string; error: string }) => (
  <>
    {text && <p dir="auto">{text}</p>}
    {error && <p className="text-danger">{error}</p>}
  </>
)

function ToolbarMenu({ canDisable, onDisable }: { canDisable: boolean; onDisable: () => void }) {
  const { t } = useTranslation()
  const first = useRef<HTMLButtonElement>(null)
  useEffect(() => first.current?.focus(), [])
  return (
    <div role="menu" aria-label={t('more-actions')} className="selection-toolbar-menu">
      <button
        ref={first}
        type="button"
        role="menuitem"
        // Not `disabled`: without a focusable item, the keyboard couldn't close the menu.
        aria-disabled={!canDisable}
        onClick={() => canDisable && onDisable()}
      >
        {t('disable-in-current-app')}
      </button>
      <button
        type="button"
        role="menuitem"
        onClick={() => void desktopShell()?.openTextSelectionSettings?.()}
      >
        {t('settings')}
      </button>
    </div>
  )
}

/** The sum of the box's left and right margins. */
const sideMargins = 12

/** Resizes the window to fit its content. Long answers scroll within their panel. */
function useWindowSize(opened: Opened, items: readonly ToolbarItem[]) {
  const box = useRef<HTMLDivElement>(null)
  const shown = items.map(({ key }) => key).join()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the width depends on the items
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      const width = Math.ceil((box.current?.scrollWidth ?? 0) + sideMargins)
      const height = opened === undefined ? 52 : opened === 'menu' ? 144 : 390
      void desktopShell()?.resizeQuickTool?.({ width, height })
    })
    return () => cancelAnimationFrame(frame)
  }, [opened, shown])
  return box
}

/** Makes the window transparent around the toolbar. */
function useTransparentPage() {
  useEffect(() => {
    document.title = 'Quenzo Selection Tool'
    document.documentElement.classList.add('quicktool-document')
    document.body.classList.add('quicktool-body')
    return () => {
      document.documentElement.classList.remove('quicktool-document')
      document.body.classList.remove('quicktool-body')
    }
  }, [])
}
