import { observer } from 'mobx-react-lite'
import { MarkdownRender } from '../../markdown/MarkdownRender.tsx'
import { UserAvatar } from '../../people/UserAvatar.tsx'
import type { LegacyComment } from '../../stores/legacyApi/legacyComments.ts'
import { RootStore } from '../../stores/RootStore.ts'
import type { ReplyTarget } from '../../stores/unsent/messageDrafts.ts'
import { UserStore } from '../../stores/user/UserStore.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { TimeText } from '../../ui/controls/TimeText.tsx'
import { useLatestComments } from '../../ui/controls/useLatestComments.tsx'

interface CommentEntryProps {
  comment: LegacyComment
  onReply: (target: ReplyTarget) => void
  onDelete: (comment: LegacyComment, parent?: ReplyTarget) => void
  /** The comment that this one answers. */
  parent?: ReplyTarget
  /** 0 for a comment on the note itself. */
  depth?: number
}

/** A comment with its answers below it. */
export const CommentEntry = observer(function CommentEntry({
  comment,
  onReply,
  onDelete,
  parent,
  depth = 0,
}: CommentEntryProps) {
  const { id, threadId, account, content, createdAt, replies } = comment
  // All comments here are on the user's own notes.
  const [latest, earlier] = useLatestComments(replies)
  const isAuthor = account?.id === RootStore.Get(UserStore).id
  const target = { id, threadId, name: account?.nickname ?? '' }
  return (
    <div className="comment" data-depth={depth}>
      <div className="flex items-center gap-1">
        <UserAvatar account={account} isAuthor={isAuthor} />
        <span className="comment-tools">
          <IconButton
            tooltip="reply"
            icon="akar-icons:comment"
            size={16}
            containerSize={32}
            onClick={() => onReply(target)}
          />
          <IconButton
            tooltip="delete"
            icon="mingcute:delete-2-line"
            size={16}
            containerSize={32}
            classNames={{ icon: 'text-danger' }}
            onClick={() => onDelete(comment, parent)}
          />
        </span>
      </div>
      <MarkdownRender content={withLineBreaks(content)} />
      <TimeText className="text-muted text-xs" time={createdAt} />
      {earlier}
      {latest.map((reply) => (
        <CommentEntry
          key={reply.id}
          comment={reply}
          onReply={onReply}
          onDelete={onDelete}
          parent={target}
          depth={depth + 1}
        />
      ))}
    </div>
  )
})

/** Comments are typed as plain text, and Markdown alone would join their lines. */
const withLineBreaks = (text: string) => text.replaceAll('\n', '  \n')
