import type { UseInfiniteQueryResult } from '@tanstack/react-query'
import { useTranslation } from '../../texts/useTranslation.ts'
import { AsyncButton } from '../../ui/controls/buttons/Button.tsx'

interface LoadMoreProps {
  list: Pick<UseInfiniteQueryResult, 'hasNextPage' | 'isFetchingNextPage' | 'isFetchNextPageError'> & {
    fetchNextPage: () => Promise<unknown>
  }
}

/** The end of a list that has further pages. */
export function LoadMore({ list }: LoadMoreProps) {
  const { t } = useTranslation()
  const { hasNextPage, isFetchingNextPage, isFetchNextPageError, fetchNextPage } = list
  if (!hasNextPage) return null
  return (
    <div className="flex flex-col items-center gap-3 pt-4">
      {isFetchNextPageError && !isFetchingNextPage && (
        <p role="alert" className="text-danger text-sm">
          {t('not-loaded')}
        </p>
      )}
      <AsyncButton isLoading={isFetchingNextPage} onClick={() => void fetchNextPage()}>
        {t('marketplace-load-more')}
      </AsyncButton>
    </div>
  )
}
