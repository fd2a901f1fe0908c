import { observer } from 'mobx-react-lite'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'

/** The title of the open conversation, or of the page if there is none. */
export const AiConversationTitle = observer(function AiConversationTitle({ title }: { title: string }) {
  const { isChatting, conversation } = RootStore.Get(AiStore)
  return (isChatting && conversation?.title) || title
})
