import { useEditorRef, usePluginOption } from 'platejs/react'
import { useState } from 'react'
import { formatList } from '../../texts/formatList.ts'
import { shownLanguage } from '../../texts/shownLanguage.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { DiscussionPlugin } from '../marks/comments/discussionPlugins.ts'
import { decideSuggestions } from '../marks/suggestions/recordSuggestions.ts'
import { blockLabel, markName } from './blockSuggestionLabels.ts'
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
        <ChangedMarks before={Object.keys(properties)} after={Object.keys(newProperties)} />{' '}
        {newText.replaceAll(blockSeparator, ' ')}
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

/** "Unbold, Italic". Other languages have no such prefix, and show the removed mark struck through. */
function ChangedMarks({ before, after }: { before: string[]; after: string[] }) {
  if (shownLanguage() === 'en')
    return <span>{[...before.map((mark) => `Un${mark}`), ...after.map(capitalized)].join(', ')}</span>
  return (
    <span>
      {before.length > 0 && <del>{formatList(before.map(markName))}</del>} {formatList(after.map(markName))}
    </span>
  )
}

function piecesOf(text: string): string[] {
  const pieces = text.split(blockSeparator).filter(Boolean)
  return pieces.length > 0 ? pieces : ['']
}

/** A removed table also removes its cells, which need no rows of their own. */
function removedPieces(text: string): string[] {
  const [column = '', ...others] = ['column', 'table', 'code_block'].map((type) => blockLabel({ type }))
  const pieces = piecesOf(text).map((piece) => (piece === 'column_group' ? column : piece))
  const whole = [...others, column].find((name) => pieces.includes(name))
  return whole ? [whole] : pieces
}
