import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import type { OpenConversation } from '../../stores/ai/OpenConversation.ts'
import { stripMarkdownPreview } from '../references/previewText.tsx'

/** Milliseconds after which an announced text is removed: people who read the page would meet it twice. */
const announcementTime = 5000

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
  const [announced, setAnnounced] = useState<string>()
  const text = isNew && last.id !== announced ? last.content : ''
  useEffect(() => {
    if (!text) return
    const timer = setTimeout(() => setAnnounced(last?.id), announcementTime)
    return () => clearTimeout(timer)
  }, [text, last?.id])
  return (
    <div role="status" className="sr-only">
      {useMemo(() => stripMarkdownPreview(text), [text])}
    </div>
  )
})
