import { useEditorRef } from 'platejs/react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import type { Comment } from '../marks/comments/Discussion.ts'
import { deleteComment } from '../writing/commenting/threadOperations.ts'
import { useThreadCall } from './useThreadCall.ts'

interface CommentMoreDropdownProps {
  comment: Comment
  setEditingId: (id: string | null) => void
}

/** What the author of a comment can do with it. */
export function CommentMoreDropdown({ comment, setEditingId }: CommentMoreDropdownProps) {
  const { t } = useTranslation()
  const editor = useEditorRef()
  const { isRunning, run } = useThreadCall()
  const askToDelete = async () => {
    const question = {
      title: t('delete-comment'),
      content: t('cannot-be-undone'),
      action: t('delete'),
    }
    if (await askToConfirm(question)) await run(() => deleteComment(editor, comment))
  }
  const withId = (act: () => void) => () => {
    if (comment.id) act()
    else window.alert('You are operating too quickly, please try again later.')
  }
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger
        render={<IconButton icon="tabler:dots" tooltip="more" size={16} loading={isRunning} />}
      />
      <DropdownMenuContent align="end" className="min-w-48">
        <DropdownMenuItem onClick={withId(() => setEditingId(comment.id))}>
          {t('editor-comment-edit')}
        </DropdownMenuItem>
        <DropdownMenuItem variant="destructive" onClick={withId(() => void askToDelete())}>
          {t('editor-comment-delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
