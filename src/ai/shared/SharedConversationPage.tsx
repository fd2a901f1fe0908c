import './shared.css'
import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo } from 'react'
import { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { fromStoredMessage } from '../../stores/ai/storedMessage.ts'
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
  const conversation = useMemo(
    () => data && new OpenConversation({ messages: data.messages.map(fromStoredMessage) }),
    [data],
  )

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
        <ConversationView conversation={conversation} shareMode />
      </main>
    </div>
  )
}
