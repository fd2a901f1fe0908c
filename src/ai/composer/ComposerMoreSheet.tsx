import { observer } from 'mobx-react-lite'
import { Fragment, useEffect, useEffectEvent, useRef, useState } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Separator } from '../../ui/controls/Separator.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { MobileFluidSheet } from '../../ui/overlays/sheet/MobileFluidSheet.tsx'
import { ModelPicker } from '../models/ModelPicker.tsx'
import { NoteReferencePicker } from '../references/NoteReferencePicker.tsx'
import { ToolRows } from '../tools/ToolRows.tsx'
import { addReference, referencedIds, useMoreActions } from './composerActions.ts'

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
  const actions = useMoreActions()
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
  // Closes the sheet when a conversation is chosen in the history, which opens above the sheet. A new conversation gets its
  // id while the sheet may be open, but its key stays.
  const conversationKey = store.conversation?.key
  const { choices } = store
  const closeForConversation = useEffectEvent(() => isOpen && leave())
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when another conversation is opened
  useEffect(() => void closeForConversation(), [conversationKey, choices])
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
              {actions.map(({ icon, text, isOn, opens, opensAbove, startsGroup, act }) => (
                <Fragment key={text}>
                  {startsGroup && <Separator />}
                  <button
                    type="button"
                    className="ai-sheet-row"
                    onClick={() => {
                      if (opens) setView(opens)
                      else if (opensAbove || isOn !== undefined) act?.()
                      else leave(act)
                    }}
                  >
                    <Icon icon={icon} width={21} />
                    <span className="flex-1">{t(text)}</span>
                    {isOn && <span className="ai-dot" />}
                    {opens && <Icon icon="tabler:chevron-right" width={18} />}
                  </button>
                </Fragment>
              ))}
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
