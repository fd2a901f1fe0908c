import { useEditorRef, usePluginOption } from 'platejs/react'
import { useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { decideSuggestions } from '../marks/suggestions/recordSuggestions.ts'
import { CommentCreateForm } from './CommentCreateForm.tsx'
import { type BlockSuggestion, blockSeparator } from './collectBlockSuggestion.ts'
import { DiscussionAvatar } from './DiscussionAvatar.tsx'
import { DiscussionCommentItem } from './DiscussionCommentItem.tsx'
import { formatCommentTime } from './formatCommentTime.ts'
import { useFocusReturn } from './useFocusReturn.ts'

interface BlockSuggestionCardProps {
  /** Its position in the list. */
  idx: number
  isLast: boolean
  suggestion: BlockSuggestion
}

/** What a suggestion changes, with the buttons to accept and reject it, and the comments on it. */
export function BlockSuggestionCard({ idx, isLast, suggestion }: BlockSuggestionCardProps) {
  const card = useFocusReturn<HTMLElement>()
  const editor = useEditorRef()
  const users = usePluginOption(DiscussionPlugin, 'users')
  const [editingId, setEditingId] = useState<string | null>(null)
  const { suggestionId, userId, createdAt, comments } = suggestion
  const decide = (decision: 'accept' | 'reject') => () =>
    decideSuggestions(editor, ({ id }) => (id === suggestionId ? decision : undefined))
  return (
    <section ref={card} className="discussion-card" data-index={idx} data-last={isLast || undefined}>
      <header className="comment-item">
        <DiscussionAvatar userId={userId} />
        <b>
          <bdi>{users[userId]?.name}</bdi>
        </b>
        <time dateTime={createdAt.toISOString()}>{formatCommentTime(createdAt)}</time>
        <span className="comment-actions">
          <IconButton icon="tabler:check" tooltip="accept-suggestion" size={16} onClick={decide('accept')} />
          <IconButton icon="tabler:x" tooltip="reject-suggestion" size={16} onClick={decide('reject')} />
        </span>
      </header>
      <div className="suggestion-rows">
        <SuggestionRows suggestion={suggestion} />
      </div>
      {comments.map((comment, index) => (
        <DiscussionCommentItem
          key={comment.id}
          {...{ comment, editingId, index, setEditingId }}
          discussionLength={comments.length}
        />
      ))}
      <CommentCreateForm discussionId={suggestionId} />
    </section>
  )
}

function SuggestionRows({ suggestion }: { suggestion: BlockSuggestion }) {
  const { t } = useTranslation()
  const { type, newText = '', text = '', properties = {}, newProperties = {} } = suggestion
  if (type === 'update') {
    return (
      <p>
        <span>{changedMarks(properties, newProperties)}</span> {newText.replaceAll(blockSeparator, ' ')}
      </p>
    )
  }
  const added = piecesOf(newText).map((piece) => ({
    label: type === 'replace' ? 'suggestion-with' : 'suggestion-add',
    piece,
    isNew: type === 'replace',
  }))
  const removed = removedPieces(text).map((piece, index) => ({
    label: type === 'replace' && index === 0 ? 'suggestion-replace' : 'suggestion-delete',
    piece,
    isNew: false,
  }))
  const rows = [...(newText ? added : []), ...(text ? removed : [])]
  return rows.map(({ label, piece, isNew }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: two rows may be the same
    <p key={index} data-new={isNew || undefined}>
      <span>{t(label)}</span> {piece || t('suggestion-line-breaks')}
    </p>
  ))
}

const capitalized = (name: string) => name.charAt(0).toUpperCase() + name.slice(1)

const changedMarks = (before: object, after: object) =>
  [...Object.keys(before).map((mark) => `Un${mark}`), ...Object.keys(after).map(capitalized)].join(', ')

function piecesOf(text: string): string[] {
  const pieces = text.split(blockSeparator).filter(Boolean)
  return pieces.length > 0 ? pieces : ['']
}

const names: Record<string, string> = { column_group: 'Column', code_block: 'Code Block' }

/** A removed table also removes its cells, which need no rows of their own. */
function removedPieces(text: string): string[] {
  const pieces = piecesOf(text).map((piece) => names[piece] ?? piece)
  const whole = ['Table', 'Code Block', 'Column'].find((name) => pieces.includes(name))
  return whole ? [whole] : pieces
}
