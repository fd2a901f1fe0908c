import { observer } from 'mobx-react-lite'
import type { FeatureRequest } from '../../contracts/feedback/featureRequest.ts'
import { fieldDraft } from '../../stores/unsent/messageDrafts.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { useUnsentText } from '../../transport/useUnsentText.ts'
import { MessageField } from '../../ui/controls/fields/MessageField.tsx'
import { LoadFailure } from '../../ui/controls/loading/LoadFailure.tsx'
import { useLatestComments } from '../../ui/controls/useLatestComments.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { AuthorPicture } from './FeatureRequestAuthor.tsx'
import { useCreateFeatureRequestComment, useDeleteFeatureRequestComment } from './featureRequestMutations.ts'
import { useFeatureRequestComments } from './featureRequestQueries.ts'

interface FeatureRequestCommentsProps {
  request: FeatureRequest
}

/** The comments on a request. */
export const FeatureRequestComments = observer(function FeatureRequestComments({
  request: { id, commentCount },
}: FeatureRequestCommentsProps) {
  const { t } = useTranslation()
  const { data: comments = [], isLoadingError, refetch } = useFeatureRequestComments(id)
  const [latest, earlier] = useLatestComments(comments)
  const create = useCreateFeatureRequestComment()
  const remove = useDeleteFeatureRequestComment(id)
  const unsent = useUnsentText(fieldDraft(`comment on request ${id}`), (body, attempt) =>
    create.mutateAsync({ id: attempt.id, featureRequestId: id, body }),
  )
  async function askToDelete(commentId: string) {
    const question = { title: t('delete-comment'), content: t('cannot-be-undone'), action: t('delete') }
    if (await askToConfirm(question)) remove.mutate({ id: commentId })
  }

  return (
    <section className="flex flex-col gap-3">
      <h3 className="font-semibold">
        {t('feature-request-comments')} {commentCount}
      </h3>
      <MessageField
        unsent={unsent}
        label={t('feature-request-comment-placeholder')}
        sendLabel="feature-request-comment-submit"
        rows={2}
        maxRows={5}
        maxLength={10_000}
      />
      {isLoadingError && <LoadFailure onRetry={refetch} />}
      <ul className="flex flex-col gap-4">
        {earlier && <li className="self-center">{earlier}</li>}
        {latest.map(({ id: commentId, author, body, canDelete }) => (
          <li key={commentId} className="flex gap-2.5 text-sm">
            <AuthorPicture author={author} size={24} />
            <div className="min-w-0 flex-1">
              <div className="flex items-baseline justify-between gap-3">
                <span className="truncate font-medium">{author.name}</span>
                {canDelete && (
                  <button
                    type="button"
                    className="comment-delete"
                    onClick={() => void askToDelete(commentId)}
                  >
                    {t('delete')}
                  </button>
                )}
              </div>
              <p className="wrap-anywhere whitespace-pre-line" dir="auto">
                {body}
              </p>
            </div>
          </li>
        ))}
      </ul>
    </section>
  )
})
