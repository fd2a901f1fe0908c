import type { FeatureRequest } from '../../contracts/feedback/featureRequest.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { FeatureRequestAuthor } from './FeatureRequestAuthor.tsx'
import { FeatureRequestVoteColumn, type VoteValue } from './FeatureRequestVoteColumn.tsx'
import { featureRequestCategoryLabel, featureRequestStageLabel } from './featureRequestLabels.ts'

interface FeatureRequestRowProps {
  item: FeatureRequest
  voteWeight: number
  onOpen: () => void
  onVote: (value: VoteValue) => void
  votePending?: boolean
}

/** A click opens the request, except on the vote buttons. */
export function FeatureRequestRow({
  item,
  voteWeight,
  onOpen,
  onVote,
  votePending = false,
}: FeatureRequestRowProps) {
  const { title, description, author, createdAt, commentCount, images } = item
  return (
    <li className="request-row">
      <FeatureRequestVoteColumn item={item} voteWeight={voteWeight} onVote={onVote} loading={votePending} />
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <button type="button" className="request-title" onClick={onOpen}>
          <bdi className="block truncate">{title}</bdi>
        </button>
        <FeatureRequestChips item={item} />
        <p className="line-clamp-2 text-muted text-sm" dir="auto">
          {description}
        </p>
        <div className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1 text-muted text-xs">
          <FeatureRequestAuthor author={author} date={createdAt} />
          <span className="flex flex-none items-center gap-1 tabular-nums">
            <Icon icon="tabler:message" width={14} />
            {commentCount}
            {images.length > 0 && (
              <>
                {' · '}
                <Icon icon="tabler:photo" width={14} />
                {images.length}
              </>
            )}
          </span>
        </div>
      </div>
    </li>
  )
}

/** Category and roadmap stage. */
export function FeatureRequestChips({ item: { category, roadmapStatus } }: { item: FeatureRequest }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-wrap gap-1.5">
      <span className="request-chip">{t(featureRequestCategoryLabel(category))}</span>
      {roadmapStatus && (
        <span className="request-chip" data-stage={roadmapStatus}>
          {t(featureRequestStageLabel(roadmapStatus))}
        </span>
      )}
    </div>
  )
}
