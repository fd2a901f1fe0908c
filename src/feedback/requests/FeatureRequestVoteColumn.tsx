import type { FeatureRequest } from '../../contracts/feedback/featureRequest.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { loadingProps } from '../../ui/controls/buttons/Button.tsx'
import { ControlTooltip } from '../../ui/controls/floating/ControlTooltip.tsx'

/** 0 removes the vote. */
export type VoteValue = 1 | -1 | 0

interface FeatureRequestVoteColumnProps {
  item: Pick<FeatureRequest, 'score' | 'viewerVote'>
  voteWeight: number
  onVote: (value: VoteValue) => void
  loading: boolean
}

export function FeatureRequestVoteColumn({
  item: { score, viewerVote },
  voteWeight,
  onVote,
  loading,
}: FeatureRequestVoteColumnProps) {
  const { t } = useTranslation()
  const power = t('feature-request-vote-power', { weight: voteWeight })
  /** A second press removes the vote. */
  const voteProps = (vote: 1 | -1) => ({
    'aria-pressed': viewerVote === vote,
    ...loadingProps(loading, { onClick: () => onVote(viewerVote === vote ? 0 : vote) }),
  })
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for forms
    <div role="group" className="vote-column" aria-label={t('feature-request-score-label', { score })}>
      <button
        type="button"
        className="vote-button"
        data-vote="up"
        aria-label={`${t('feature-request-upvote')}. ${power}`}
        {...voteProps(1)}
      >
        <Triangle />
        <ControlTooltip side="inline-end" delay={350}>
          {power}
        </ControlTooltip>
      </button>
      <span className="tabular-nums" data-voted={viewerVote ? '' : undefined}>
        {score}
      </span>
      <button
        type="button"
        className="vote-button"
        data-vote="down"
        aria-label={t('feature-request-downvote')}
        {...voteProps(-1)}
      >
        <Triangle />
      </button>
    </div>
  )
}

const Triangle = () => (
  <svg aria-hidden="true" width={14} height={14} viewBox="0 0 14 14" fill="currentColor">
    <path d="M7 2.5 13 11.5H1z" />
  </svg>
)
