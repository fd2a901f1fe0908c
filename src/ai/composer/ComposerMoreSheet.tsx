import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Separator } from '../../ui/controls/Separator.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { MobileFluidSheet } from '../../ui/overlays/sheet/MobileFluidSheet.tsx'
import { ModelPicker } from '../models/ModelPicker.tsx'
import { NoteReferencePicker } from '../references/NoteReferencePicker.tsx'
import { ToolRows } from '../tools/ToolRows.tsx'
import { useComposer } from './ComposerContext.ts'
import { addReference, referencedIds, toggleThinking, toggleWebSearch } from './composerActions.tsx'

type View = 'main' | 'tools' | 'references'

/** The height of each view, as a fraction of the screen. */
const heights = { main: 0.4, tools: 0.52, references: 0.72 }

/** The duration of the sheet's closing animation, in milliseconds. */
const closingTime = 460

interface ComposerMoreSheetProps {
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
}

/** The composer's further actions on phones. */
export const ComposerMoreSheet = observer(function ComposerMoreSheet({
  isOpen,
  onOpenChange,
}: ComposerMoreSheetProps) {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { attachable, hasThinking, canSearchWeb, pickFiles, openHistory, openSettings } = useComposer()
  const [view, setView] = useState<View>('main')
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timer.current), [])

  /** Closes the sheet, then runs the action. */
  function leave(act?: () => void) {
    onOpenChange(false)
    clearTimeout(timer.current)
    timer.current = setTimeout(() => {
      setView('main')
      act?.()
    }, closingTime)
  }
  // Closes the sheet when a conversation is chosen in the history, which opens above the sheet.
  const { currentConversationId } = store
  const closeForConversation = useEffectEvent(() => isOpen && leave())
  // biome-ignore lint/correctness/useExhaustiveDependencies: another conversation was opened
  useEffect(() => void closeForConversation(), [currentConversationId])
  function open() {
    clearTimeout(timer.current)
    setView('main')
    onOpenChange(true)
    void store.loadAiTools()
  }

  return (
    <>
      <button type="button" className="ai-composer-more" aria-label={t('more')} onClick={open}>
        <Icon icon="tabler:plus" width={20} />
      </button>
      <MobileFluidSheet
        isOpen={isOpen}
        // Ignore it while closing, or a pending action would be cancelled.
        onOpenChange={(next) => !next && isOpen && leave()}
        onBack={view === 'main' ? undefined : () => setView('main')}
        ariaLabel={t('more')}
        compactMaxRatio={heights[view]}
      >
        <div className="ai-sheet">
          {view === 'main' && (
            <>
              <ModelPicker variant="panel" />
              <Row
                icon="hugeicons:bubble-chat-add"
                text="new-conversation"
                onClick={() => leave(() => store.newChat())}
              />
              {hasThinking && (
                <Row icon="tabler:brain" text="deep-thinking" onClick={toggleThinking}>
                  {store.enableThinking.value && <span className="ai-dot" />}
                </Row>
              )}
              <Row icon="tabler:layout-grid" text="ai-tools" leads onClick={() => setView('tools')} />
              <Row icon="tabler:at" text="reference-note" leads onClick={() => setView('references')} />
              {attachable && <Row {...attachable} onClick={() => leave(pickFiles)} />}
              {canSearchWeb && (
                <Row icon="tabler:world" text="web-search" onClick={toggleWebSearch}>
                  {store.enableWebSearch && <span className="ai-dot" />}
                </Row>
              )}
              <Separator />
              <Row icon="tabler:settings" text="settings" onClick={() => leave(openSettings)} />
              <Row icon="tabler:history" text="conversation-history" onClick={openHistory} />
            </>
          )}
          {view === 'tools' && (
            <ToolRows
              withoutDrawing
              row={({ tool, isSelected, children }) => (
                <button
                  type="button"
                  className="ai-sheet-row"
                  onClick={() => leave(() => store.selectAiTool(tool))}
                >
                  {children}
                  {isSelected && <span className="ai-dot" />}
                </button>
              )}
            />
          )}
          {view === 'references' && (
            <NoteReferencePicker
              inline
              blackList={referencedIds()}
              onSelect={(note) => leave(() => addReference(note))}
            />
          )}
        </div>
      </MobileFluidSheet>
    </>
  )
})

interface RowProps {
  icon: string
  text: string
  /** Opens another view of the sheet. */
  leads?: boolean
  onClick: () => void
  children?: ReactNode
}

function Row({ icon, text, leads = false, onClick, children }: RowProps) {
  const { t } = useTranslation()
  return (
    <button type="button" className="ai-sheet-row" onClick={onClick}>
      <Icon icon={icon} width={21} />
      <span className="flex-1">{t(text)}</span>
      {children}
      {leads && <Icon icon="tabler:chevron-right" width={18} />}
    </button>
  )
}
