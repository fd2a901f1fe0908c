import './shared.css'
import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo } from 'react'
import type { SharedConversation } from '../../contracts/ai/conversation.ts'
import { conversationTitle } from '../../contracts/ai/conversationTitle.ts'
import { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { fromStoredMessage } from '../../stores/ai/storedMessage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useApi } from '../../transport/api.tsx'
import { messageText } from '../../transport/chatTexts.ts'
import { errorCode } from '../../transport/errorCode.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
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
      <Conversation />
    </ThemeProvider>
  </UiKitProvider>
)

function Conversation() {
  const { t } = useTranslation()
  const shareId = /^\/ai-share\/([^/]+)/.exec(window.location.pathname)?.[1] ?? ''
  const { data, error, isPending, refetch } = useQuery(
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
    // An address that no link could have is a bad request.
    const hasEnded = ['NOT_FOUND', 'BAD_REQUEST'].includes(errorCode(error) ?? '')
    const canRetry = shareId !== '' && !hasEnded
    const problem = shareId ? 'conversation-not-found' : 'conversation-id-missing'
    return (
      <div className="shared-conversation-state">
        <div className="shared-conversation-problem">
          <Icon icon="tabler:alert-circle" width={32} />
          <h1>{t('load-failed')}</h1>
          <p>{t(canRetry ? 'check-network-and-retry' : problem)}</p>
          {canRetry && <Button onClick={() => void refetch()}>{t('reload')}</Button>}
        </div>
      </div>
    )
  }
  const { account } = data
  const title = fullTitle(data)
  return (
    <div className="shared-conversation">
      <header>
        <SharerPicture image={account.image} />
        <div className="min-w-0 flex-1">
          <h1>
            <bdi className="line-clamp-2">{title || t('ai-conversation-share')}</bdi>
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

/** A conversation is named by the beginning of its first question, which may end within a word. Here is room for more of it. */
function fullTitle({ title, messages }: SharedConversation): string {
  const question = messageText(messages.find(({ role }) => role === 'user')?.parts ?? [])
  return title === conversationTitle(question) ? conversationTitle(question, 200) : title
}
