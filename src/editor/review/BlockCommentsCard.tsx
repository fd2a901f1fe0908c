/*
 * Renders the comments of one discussion as a card, followed by the form for an answer. The first
 * comment alone is told to show the content that the discussion is about.
 */
import { useState } from 'react'
import type { Discussion } from '../marks/comments/Discussion.ts'
import { CommentCreateForm } from './CommentCreateForm.tsx'
import { DiscussionCommentItem } from './DiscussionCommentItem.tsx'
import { useFocusReturn } from './useFocusReturn.ts'

interface BlockCommentsCardProps {
  discussion: Discussion
  isLast: boolean
}

/** A thread with a form to answer. */
export function BlockCommentsCard({ discussion, isLast }: BlockCommentsCardProps) {
  const card = useFocusReturn<HTMLElement>()
  // One id for the whole card, handed to each comment, so at most one of them is being edited.
  const [editingId, setEditingId] = useState<string | null>(null)
  const { id, comments, documentContent } = discussion
  // `data-last` is left out when false, as React would write the text `false` into it.
  return (
    <section ref={card} className="discussion-card" data-last={isLast || undefined}>
      {comments.map((comment, index) => (
        <DiscussionCommentItem
          key={comment.id}
          {...{ comment, documentContent, editingId, index, setEditingId }}
          discussionLength={comments.length}
          showDocumentContent={index === 0}
        />
      ))}
      <CommentCreateForm discussionId={id} />
    </section>
  )
}
