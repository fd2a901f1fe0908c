import { useEffect } from 'react'
import type { FeatureCategory } from '../../contracts/feedback/featureRequest.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import { BackAwareSelect } from '../../ui/controls/fields/Select.tsx'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'
import { BoardFailure } from './BoardFailure.tsx'
import { FeatureRequestRow } from './FeatureRequestRow.tsx'
import { categoryOptions } from './featureRequestLabels.ts'
import { useVoteFeatureRequest } from './featureRequestMutations.ts'
import {
  type FeatureRequestFilters,
  type FeatureRequestSort,
  useFeatureRequestList,
} from './featureRequestQueries.ts'

interface AllRequestsProps {
  filters: FeatureRequestFilters
  onFilters: (filters: FeatureRequestFilters) => void
  voteWeight: number
  onOpen: (id: string) => void
}

const sorts: readonly FeatureRequestSort[] = ['newest', 'score', 'comments']
const allCategories = 'ALL'

export function AllRequests({ filters, onFilters, voteWeight, onOpen }: AllRequestsProps) {
  const { t } = useTranslation()
  const { sort, page, category } = filters
  const list = useFeatureRequestList(filters)
  const isPastEnd = page > 0 && !list.isFetching && list.data?.items.length === 0
  useEffect(() => {
    if (isPastEnd) onFilters({ ...filters, page: filters.page - 1 })
  }, [isPastEnd, filters, onFilters])

  const chooseCategory = (value: FeatureCategory | typeof allCategories) =>
    onFilters(value === allCategories ? { sort, page: 0 } : { sort, page: 0, category: value })

  return (
    <>
      <div className="board-filters">
        <BackAwareSelect
          aria-label={t('feature-request-sort-label')}
          options={sorts.map((value) => ({ value, label: t(`feature-request-sort-${value}`) }))}
          value={sort}
          onValueChange={(value) => onFilters({ ...filters, sort: value, page: 0 })}
        />
        <BackAwareSelect
          aria-label={t('feature-request-category-label')}
          options={[
            { value: allCategories, label: t('feature-request-category-all') },
            ...categoryOptions(t),
          ]}
          value={category ?? allCategories}
          onValueChange={chooseCategory}
        />
      </div>
      <div className="board-scroll" aria-busy={list.isFetching}>
        <Requests list={list} voteWeight={voteWeight} onOpen={onOpen} />
      </div>
      <div className="board-pages">
        <Button size="sm" disabled={page === 0} onClick={() => onFilters({ ...filters, page: page - 1 })}>
          {t('previous-page')}
        </Button>
        <span className="text-muted text-sm tabular-nums">
          {t('feature-request-page', { page: page + 1 })}
        </span>
        <Button
          size="sm"
          // While the next page loads, the previous one is still shown.
          disabled={!list.data?.hasMore || list.isPlaceholderData}
          onClick={() => onFilters({ ...filters, page: page + 1 })}
        >
          {t('next-page')}
        </Button>
      </div>
    </>
  )
}

interface RequestsProps extends Pick<AllRequestsProps, 'voteWeight' | 'onOpen'> {
  list: ReturnType<typeof useFeatureRequestList>
}

function Requests({ list, voteWeight, onOpen }: RequestsProps) {
  const { t } = useTranslation()
  const { data, isPending, refetch } = list
  const vote = useVoteFeatureRequest()
  if (isPending) return <LoadingIcon size={28} className="board-message" />
  if (!data) return <BoardFailure onRetry={refetch} />
  if (data.items.length === 0) {
    return (
      <div className="board-message">
        <Icon icon="tabler:inbox" width={28} />
        {t('feature-request-empty')}
      </div>
    )
  }
  return (
    <ul className="board-list">
      {data.items.map((item) => (
        <FeatureRequestRow
          key={item.id}
          item={item}
          voteWeight={voteWeight}
          onOpen={() => onOpen(item.id)}
          onVote={(value) => vote.mutate({ id: item.id, value })}
          votePending={vote.isPending && vote.variables.id === item.id}
        />
      ))}
    </ul>
  )
}
