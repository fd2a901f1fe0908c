import { useTranslation } from '../../texts/useTranslation.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { BoardFailure } from './BoardFailure.tsx'
import { FeatureRequestRow } from './FeatureRequestRow.tsx'
import { stageOptions } from './featureRequestLabels.ts'
import { useVoteFeatureRequest } from './featureRequestMutations.ts'
import { useFeatureRequestRoadmap } from './featureRequestQueries.ts'

interface RoadmapProps {
  voteWeight: number
  onOpen: (id: string) => void
}

export function Roadmap({ voteWeight, onOpen }: RoadmapProps) {
  const { t } = useTranslation()
  const { data: requests, isPending, refetch } = useFeatureRequestRoadmap()
  const vote = useVoteFeatureRequest()
  if (isPending) return <LoadingIcon size={28} className="board-message" />
  if (!requests) return <BoardFailure onRetry={refetch} />
  return (
    <div className="roadmap">
      {stageOptions(t).map(({ value: stage, label }) => {
        const staged = requests.filter(({ roadmapStatus }) => roadmapStatus === stage)
        return (
          <section key={stage} aria-label={label}>
            <h3>
              {label} <span className="text-muted tabular-nums">{staged.length}</span>
            </h3>
            {staged.length === 0 ? (
              <p className="text-muted text-sm">{t('feature-request-roadmap-empty')}</p>
            ) : (
              <ul className="board-list">
                {staged.map((item) => (
                  <FeatureRequestRow
                    key={item.id}
                    item={item}
                    voteWeight={voteWeight}
                    onOpen={() => onOpen(item.id)}
                    onVote={(value) => vote.mutate({ id: item.id, value })}
                  />
                ))}
              </ul>
            )}
          </section>
        )
      })}
    </div>
  )
}
