import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { stripMarkdownPreview } from '../references/previewText.tsx'

/** Screen readers hear an answer once, when it is complete, and not each word. Mount it anew for each conversation. */
export const FinishedAnswer = observer(function FinishedAnswer({
  conversation: { messages, run },
}: {
  conversation: OpenConversation
}) {
  const last = messages.at(-1)
  // Opening a conversation reads nothing aloud.
  const [first] = useState(last?.id)
  const isNew = last?.role === 'assistant' && last.id !== first && !run
  const text = isNew ? last.content : ''
  return (
    <div role="status" className="sr-only">
      {useMemo(() => stripMarkdownPreview(text), [text])}
    </div>
  )
})
