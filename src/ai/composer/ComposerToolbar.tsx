import { observer } from 'mobx-react-lite'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { NoteReferencePicker } from '../references/NoteReferencePicker.tsx'
import { AiToolsMenu } from '../tools/AiToolsMenu.tsx'
import { useComposer } from './ComposerContext.ts'
import { addReference, referencedIds, toggleThinking, toggleWebSearch } from './composerActions.ts'
import { VoiceButton } from './VoiceButton.tsx'

const small = { size: 17, containerSize: 30 }

/** The composer's further actions in the compact layout, as a visible toolbar. */
export const ComposerToolbar = observer(function ComposerToolbar() {
  const { t } = useTranslation()
  const store = RootStore.Get(AiStore)
  const { attachable, hasThinking, canSearchWeb, pickFiles, openHistory, openSettings } = useComposer()
  const isThinking = store.enableThinking.value
  const isSearching = store.enableWebSearch
  return (
    <div role="toolbar" className="ai-composer-toolbar" aria-label={t('toolbar')}>
      <button
        type="button"
        className="ai-composer-new"
        title={t('new-conversation')}
        onClick={() => store.newChat()}
      >
        <Icon icon="hugeicons:bubble-chat-add" width={17} />
        {t('new-conversation')}
      </button>
      {hasThinking && (
        <IconButton
          {...small}
          tooltip={isThinking ? 'disable-deep-thinking' : 'enable-deep-thinking'}
          icon="tabler:brain"
          aria-pressed={isThinking}
          classNames={{ icon: isThinking ? 'text-success' : undefined }}
          onClick={toggleThinking}
        />
      )}
      <NoteReferencePicker
        placement="top-start"
        blackList={referencedIds()}
        onSelect={addReference}
        iconButton={
          <IconButton {...small} tooltip="@" icon="hugeicons:at" aria-label={t('reference-note')} />
        }
      />
      <AiToolsMenu compact />
      {store.aiMediaFeatures.transcription && <VoiceButton {...small} />}
      {attachable && (
        <IconButton {...small} tooltip={attachable.text} icon={attachable.icon} onClick={pickFiles} />
      )}
      {canSearchWeb && (
        <IconButton
          {...small}
          tooltip={isSearching ? 'disable-web-search' : 'enable-web-search'}
          icon="tabler:world"
          aria-pressed={isSearching}
          classNames={{ icon: isSearching ? 'text-(--primary-text)' : undefined }}
          onClick={toggleWebSearch}
        />
      )}
      <div className="flex-1" />
      <IconButton {...small} tooltip="settings" icon="tabler:settings" onClick={openSettings} />
      <IconButton {...small} tooltip="conversation-history" icon="tabler:history" onClick={openHistory} />
    </div>
  )
})

export function NewConversationButton() {
  const { text } = useComposer()
  return (
    <IconButton
      tooltip="new-conversation"
      icon="hugeicons:bubble-chat-add"
      size={20}
      containerSize={30}
      onClick={() => {
        RootStore.Get(AiStore).newChat()
        text.current?.focus()
      }}
    />
  )
}
