import { observer } from 'mobx-react-lite'
import { isAppleSystem } from '../../platform/appleSystem.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import type { EditorStore } from '../EditorStore.ts'

interface SendButtonProps {
  store: EditorStore
  /** Positioned over the text. */
  isFullscreen?: boolean
}

export const SendButton = observer(function SendButton({ store, isFullscreen = false }: SendButtonProps) {
  const { t } = useTranslation()
  const isSending = store.isWaiting || store.isLocked
  return (
    <button
      type="button"
      className="send-button"
      aria-label={t('send')}
      aria-busy={isSending || undefined}
      disabled={isSending}
      data-editor-send-button
      data-fullscreen-send-button={isFullscreen || undefined}
      onClick={() => void store.handleSend()}
    >
      {isSending ? <LoadingIcon size={18} /> : <Icon icon="send" width={20} />}
      <ControlTooltip side="bottom">
        {`${t('quick-send')} · ${isAppleSystem ? '⌘ + Enter' : 'Ctrl + Enter'}`}
        <br />
        {t('key-to-buttons')}
      </ControlTooltip>
    </button>
  )
})
