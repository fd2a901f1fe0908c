import './composer.css'
import { observer } from 'mobx-react-lite'
import { type DragEvent, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { RunLocationPicker } from '../../agents/location/RunLocationPicker.tsx'
import { getHarness } from '../../contracts/agents/harnesses.ts'
import { agentBridge } from '../../platform/desktopShell.ts'
import { pickFiles } from '../../platform/pickFiles.ts'
import { touchScreen, useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { translations } from '../../texts/translations.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { classes } from '../../ui/controls/classes.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ConversationHistory } from '../history/ConversationHistory.tsx'
import { AiToolsMenu } from '../tools/AiToolsMenu.tsx'
import { addAgentAttachments } from './agentAttachments.ts'
import { ComposerChips, QueuedChip } from './ComposerChips.tsx'
import { type Composer, ComposerContext } from './ComposerContext.ts'
import { ComposerInput } from './ComposerInput.tsx'
import { ComposerMoreMenu } from './ComposerMoreMenu.tsx'
import { ComposerMoreSheet } from './ComposerMoreSheet.tsx'
import { ComposerSendButton } from './ComposerSendButton.tsx'
import { ComposerToolbar, NewConversationButton } from './ComposerToolbar.tsx'
import { addChatImages, CHAT_IMAGE_TYPES } from './chatImages.ts'
import { FloatingAttachmentStrip } from './FloatingAttachmentStrip.tsx'
import { VoiceButton } from './VoiceButton.tsx'

interface AiComposerProps {
  /** Called instead of sending the question. */
  onSubmit?: (text: string) => void
  className?: string
  /** Without the rounded background. */
  withoutOutline?: boolean
  /** Full width, with the toolbar above the text. */
  compact?: boolean
  /** One line, for the dock of phones and the floating assistant. */
  floatingPanel?: boolean
  /** Called instead of opening the history in a dialog. */
  onOpenHistory?: () => void
  /** The element in which the floating panel shows the question's attachments. */
  floatingAttachmentContainer?: HTMLElement | null
}

const localFiles = {
  icon: 'tabler:paperclip',
  text: 'attach-files',
  accept: undefined,
  add: addAgentAttachments,
}
const pictures = {
  icon: 'tabler:photo-plus',
  text: 'upload-image',
  accept: CHAT_IMAGE_TYPES.join(','),
  add: addChatImages,
}

type Layout = 'card' | 'inline' | 'compact' | 'phone' | 'floating'

/** The delay before a phone's keyboard closes after sending, in milliseconds. */
const keyboardDelay = 100

/** The text field for questions to the assistant. Its text and attachments are in `AiStore`. */
export const AiComposer = observer(function AiComposer({
  onSubmit,
  className,
  withoutOutline = false,
  compact = false,
  floatingPanel = false,
  onOpenHistory,
  floatingAttachmentContainer,
}: AiComposerProps) {
  const store = RootStore.Get(AiStore)
  const isDesktop = useMediaQuery(wideScreen)
  const isTouch = useMediaQuery(touchScreen)
  const navigate = usePageNavigate()
  const field = useRef<HTMLTextAreaElement>(null)
  const [isSheetOpen, setSheetOpen] = useState(false)
  const { supportsVision, supportsThinking, supportsWebSearch } = store.selectedChatModelOption
  const isCloud = store.selectedAgentRuntime.value === 'cloud'
  const harness = agentBridge() && getHarness(store.selectedAgentRuntime.value)
  const areFilesAllowed = harness !== undefined && harness.capabilities.attachments.length > 0
  const areImagesAllowed = isCloud && supportsVision === true
  const attachable = areFilesAllowed ? localFiles : areImagesAllowed ? pictures : undefined
  const addFiles = (chosen: readonly File[]) => {
    if (chosen.length > 0) void attachable?.add(chosen)
  }

  const composer: Composer = {
    attachable,
    hasThinking: isCloud && supportsThinking === true,
    canSearchWeb: isCloud && supportsWebSearch === true,
    pickFiles: () => pickFiles(addFiles, attachable?.accept),
    submit() {
      if (!store.hasContent) return
      if (onSubmit) onSubmit(store.input)
      else void store.onInputSubmit()
      if (!isDesktop && isTouch) setTimeout(() => field.current?.blur(), keyboardDelay)
    },
    text: field,
    openHistory:
      onOpenHistory ??
      (() =>
        DialogStore.show({
          title: translations.t('conversation-history'),
          content: <ConversationHistory />,
        })),
    openSettings: () => void navigate('/settings?tab=ai'),
  }

  const layout = layoutOf({ floatingPanel, isDesktop, compact, isChatting: store.isChatting })
  const drop = useDrop(addFiles)
  const isPhone = !isDesktop
  const more = isPhone ? (
    <ComposerMoreSheet isOpen={isSheetOpen} onOpenChange={setSheetOpen} />
  ) : (
    <ComposerMoreMenu />
  )
  const input = <ComposerInput ref={field} layout={layout} onFiles={addFiles} />
  const send = <ComposerSendButton layout={layout} />

  return (
    <ComposerContext value={composer}>
      <div
        className={classes('ai-composer', className)}
        data-layout={layout}
        data-floating-panel={floatingPanel || undefined}
        data-without-outline={withoutOutline || undefined}
        {...drop.handlers}
      >
        {/* The single-line layout has no room for the chip. */}
        {floatingPanel && floatingAttachmentContainer ? (
          createPortal(<QueuedChip />, floatingAttachmentContainer)
        ) : (
          <QueuedChip />
        )}
        {layout === 'compact' && <ComposerToolbar />}
        {layout !== 'floating' && <ComposerChips />}
        {layout === 'card' || layout === 'inline' ? (
          <>
            {input}
            <div className="ai-composer-row">
              <NewConversationButton />
              {more}
              <AiToolsMenu />
              <RunLocationPicker />
              {store.aiMediaFeatures.transcription && <VoiceButton size={20} containerSize={30} />}
              <div className="flex-1" />
              <HistoryButtons {...composer} />
              <span className="ai-composer-divider" />
              {send}
            </div>
          </>
        ) : (
          <div className="ai-composer-line">
            {layout !== 'compact' && more}
            {isPhone && <RunLocationPicker variant="mobile" />}
            {input}
            {send}
          </div>
        )}
        {floatingPanel && floatingAttachmentContainer && !isSheetOpen && (
          <FloatingAttachmentStrip container={floatingAttachmentContainer} />
        )}
        {drop.isOver && <DropHint text={areFilesAllowed ? 'drop-files-here' : 'drop-images-here'} />}
      </div>
    </ComposerContext>
  )
})

function layoutOf({
  floatingPanel,
  isDesktop,
  compact,
  isChatting,
}: {
  floatingPanel: boolean
  isDesktop: boolean
  compact: boolean
  isChatting: boolean
}): Layout {
  if (floatingPanel) return 'floating'
  if (!isDesktop) return 'phone'
  if (compact) return 'compact'
  return isChatting ? 'inline' : 'card'
}

const HistoryButtons = ({ openSettings, openHistory }: Composer) => (
  <>
    <IconButton
      tooltip="settings"
      icon="tabler:settings"
      size={20}
      containerSize={30}
      onClick={openSettings}
    />
    <IconButton
      tooltip="conversation-history"
      icon="tabler:history"
      size={20}
      containerSize={30}
      onClick={openHistory}
    />
  </>
)

/** Handles dropped files. Counts the drag events, which also fire for each child element. */
function useDrop(onFiles: (files: readonly File[]) => void) {
  const [depth, setDepth] = useState(0)
  const holdsFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files')
  return {
    isOver: depth > 0,
    handlers: {
      onDragEnter(event: DragEvent) {
        if (!holdsFiles(event)) return
        event.preventDefault()
        setDepth((before) => before + 1)
      },
      onDragOver(event: DragEvent) {
        if (!holdsFiles(event)) return
        event.preventDefault()
        event.dataTransfer.dropEffect = 'copy'
      },
      onDragLeave: () => setDepth((before) => Math.max(0, before - 1)),
      onDrop(event: DragEvent) {
        if (!holdsFiles(event)) return
        event.preventDefault()
        setDepth(0)
        onFiles([...event.dataTransfer.files])
      },
    },
  }
}

function DropHint({ text }: { text: string }) {
  const { t } = useTranslation()
  return (
    <div role="status" className="ai-composer-drop">
      <Icon icon="tabler:upload" width={20} />
      {t(text)}
    </div>
  )
}
