import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { stripMarkdownPreview } from '../references/previewText.tsx'

/** Announces an answer to screen readers when it is complete. Use the conversation as the key. */
export const FinishedAnswer = observer(function FinishedAnswer({
  conversation: { messages, run, lastAnswer },
}: {
  conversation: OpenConversation
}) {
  const last = messages.at(-1)
  // Don't announce an old answer when a conversation is opened.
  const [first] = useState(last?.id)
  const isNew = last?.role === 'assistant' && last.id !== first && !run && lastAnswer !== 'running'
  const text = isNew ? last.content : ''
  return (
    <div role="status" className="sr-only">
      {useMemo(() => stripMarkdownPreview(text), [text])}
    </div>
  )
})
