import './shared.css'
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { fromStoredMessage } from '../../stores/ai/storedMessage.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { UiKitProvider } from '../../ui/controls/UiKitProvider.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { ConversationView } from '../conversation/ConversationView.tsx'
import { SharerPicture } from './SharerPicture.tsx'

/** The read-only page of a shared conversation. */
export const SharedConversationPage = () => (
  <UiKitProvider>
    <ThemeProvider>
      <SharedConversation />
    </ThemeProvider>
  </UiKitProvider>
)

function SharedConversation() {
  const { t } = useTranslation()
  const shareId = /^\/ai-share\/([^/]+)/.exec(window.location.pathname)?.[1] ?? ''
  const { data, error, isPending } = useQuery(
    useApi().conversation.publicDetail.queryOptions({ shareId }, { enabled: shareId !== '', retry: false }),
  )
  useEffect(() => {
    if (error) console.error('Failed to load conversation:', error)
  }, [error])
  useEffect(() => {
    if (!data) return
    const messages = data.messages.map(fromStoredMessage)
    const conversation = new OpenConversation({ id: data.id, title: data.title, messages, isShared: true })
    RootStore.Get(AiStore).currentConversation.setValue(conversation)
  }, [data])

  if (isPending && shareId) {
    return (
      <div className="shared-conversation-state">
        <LoadingIcon size={40} />
        {t('loading-shared-conversation')}
      </div>
    )
  }
  if (!data) {
    return (
      <div className="shared-conversation-state">
        <div className="shared-conversation-problem">
          <Icon icon="tabler:alert-circle" width={32} />
          <h1>{t('load-failed')}</h1>
          <p>{t(shareId ? 'conversation-not-found' : 'conversation-id-missing')}</p>
        </div>
      </div>
    )
  }
  const { title, account } = data
  return (
    <div className="shared-conversation">
      <header>
        <SharerPicture image={account.image} />
        <div className="min-w-0 flex-1">
          <h1>
            <bdi className="block truncate">{title || t('ai-conversation-share')}</bdi>
          </h1>
          <p className="truncate">{t('label-and-value', { label: t('shared-by'), value: account.name })}</p>
        </div>
        <small>{t('powered-by-quenzo')}</small>
      </header>
      <main>
        <ConversationView shareMode />
      </main>
    </div>
  )
}
