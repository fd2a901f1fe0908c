import type { FeatureRequest, RoadmapStage } from '../../contracts/feedback/featureRequest.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { apiUrl } from '../../transport/apiOrigin.ts'
import { AsyncButton, Button } from '../../ui/controls/buttons/Button.tsx'
import { IconButton } from '../../ui/controls/buttons/IconButton.tsx'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { PanelHeader } from '../../ui/controls/panels/Panel.tsx'
import { askToConfirm } from '../../ui/overlays/dialogs/askToConfirm.tsx'
import { showTipsDialog } from '../../ui/overlays/dialogs/tipsDialog.tsx'
import { FeatureRequestAuthor } from './FeatureRequestAuthor.tsx'
import { FeatureRequestComments } from './FeatureRequestComments.tsx'
import { FeatureRequestChips } from './FeatureRequestRow.tsx'
import { FeatureRequestVoteColumn } from './FeatureRequestVoteColumn.tsx'
import { stageOptions } from './featureRequestLabels.ts'
import {
  useAdminDeleteFeatureRequest,
  useAdminUpdateFeatureRequest,
  useDeleteFeatureRequest,
  useVoteFeatureRequest,
} from './featureRequestMutations.ts'
import { useFeatureRequestDetail } from './featureRequestQueries.ts'

interface FeatureRequestDetailProps {
  id: string
  isAdmin: boolean
  voteWeight: number
  onBack: () => void
}

export function FeatureRequestDetail({ id, isAdmin, voteWeight, onBack }: FeatureRequestDetailProps) {
  const { t } = useTranslation()
  const { data: request, isPending, refetch } = useFeatureRequestDetail(id)
  const back = (
    <IconButton
      tooltip="feature-request-back-to-list"
      icon="tabler:chevron-left"
      size={20}
      containerSize={40}
      onClick={onBack}
    />
  )
  if (!request) {
    return (
      <>
        <div className="board-head">{back}</div>
        {isPending ? (
          <LoadingIcon size={28} className="board-message" />
        ) : (
          <div className="board-message" role="alert">
            {t('feature-request-detail-error')}
            <Button onClick={() => refetch()}>{t('retry')}</Button>
          </div>
        )}
      </>
    )
  }
  return (
    <>
      <div className="board-head">
        {back}
        <div className="min-w-0 flex-1">
          <PanelHeader className="truncate p-0">{request.title}</PanelHeader>
          <FeatureRequestAuthor author={request.author} date={request.createdAt} />
        </div>
        {(request.canEdit || isAdmin) && <DeleteButton id={id} isAdmin={isAdmin} onDeleted={onBack} />}
      </div>
      <div className="request-detail">
        <div className="flex min-w-0 flex-col gap-4">
          <FeatureRequestChips item={request} />
          <p className="wrap-anywhere whitespace-pre-line" dir="auto">
            {request.description}
          </p>
          {request.images.length > 0 && (
            <div className="request-images">
              {request.images.map(({ id: imageId, name, url }) => (
                <a key={imageId} href={apiUrl(url)} target="_blank" rel="noreferrer">
                  <img src={apiUrl(url)} alt={name} loading="lazy" />
                </a>
              ))}
            </div>
          )}
          <FeatureRequestComments request={request} />
        </div>
        <aside className="flex flex-col gap-4">
          <CommunityVote request={request} voteWeight={voteWeight} />
          {isAdmin && <AdminTools request={request} onHidden={onBack} />}
        </aside>
      </div>
    </>
  )
}

interface DeleteButtonProps {
  id: string
  isAdmin: boolean
  onDeleted: () => void
}

function DeleteButton({ id, isAdmin, onDeleted }: DeleteButtonProps) {
  const { t } = useTranslation()
  const own = useDeleteFeatureRequest()
  const any = useAdminDeleteFeatureRequest()
  const ask = () =>
    showTipsDialog({
      title: t('confirm-to-delete'),
      content: t('feature-request-delete-confirm'),
      onConfirm: () => (isAdmin ? any : own).mutateAsync({ id }, { onSuccess: onDeleted }),
    })
  return (
    <Button variant="ghost" className="me-10 text-danger" onClick={ask}>
      {t('delete')}
    </Button>
  )
}

function CommunityVote({ request, voteWeight }: { request: FeatureRequest; voteWeight: number }) {
  const { t } = useTranslation()
  const vote = useVoteFeatureRequest()
  const { id, upvoteCount, downvoteCount } = request
  return (
    <section className="request-box">
      <h3>{t('feature-request-community-vote')}</h3>
      <div className="flex items-center gap-4">
        <FeatureRequestVoteColumn
          item={request}
          voteWeight={voteWeight}
          onVote={(value) => vote.mutate({ id, value })}
          loading={vote.isPending}
        />
        <p className="text-muted text-sm">
          {t('feature-request-vote-breakdown', { upvotes: upvoteCount, downvotes: downvoteCount })}
        </p>
      </div>
    </section>
  )
}

const noStage = 'NONE'

function AdminTools({ request, onHidden }: { request: FeatureRequest; onHidden: () => void }) {
  const { t } = useTranslation()
  const update = useAdminUpdateFeatureRequest()
  const hide = useAdminUpdateFeatureRequest()
  const { id, roadmapStatus } = request
  async function askToHide() {
    const action = t('feature-request-hide')
    // No list shows it again, not even to administrators.
    if (await askToConfirm({ title: action, content: t('cannot-be-undone'), action }))
      hide.mutate({ id, hidden: true }, { onSuccess: onHidden })
  }
  const choose = (stage: RoadmapStage | typeof noStage) =>
    update.mutate({ id, roadmapStatus: stage === noStage ? null : stage })
  return (
    <section className="request-box">
      <h3>{t('feature-request-admin-roadmap')}</h3>
      <BackAwareSelect
        label={t('feature-request-roadmap-status')}
        options={[{ value: noStage, label: t('feature-request-roadmap-none') }, ...stageOptions(t)]}
        value={roadmapStatus ?? noStage}
        onValueChange={choose}
      />
      <AsyncButton variant="danger" isLoading={hide.isPending} onClick={() => void askToHide()}>
        {t('feature-request-hide')}
      </AsyncButton>
    </section>
  )
}
