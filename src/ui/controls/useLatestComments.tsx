import { type ReactNode, useState } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from './buttons/Button.tsx'

const [first, more] = [50, 200]

/**
 * The latest comments, and a button for earlier ones if there are any: thousands at once would block the page. Their order
 * stays as it is.
 */
export function useLatestComments<Comment>(
  comments: readonly Comment[],
  order: 'oldest first' | 'newest first' = 'oldest first',
): [latest: readonly Comment[], earlier: ReactNode] {
  const { t } = useTranslation()
  const [count, setCount] = useState(first)
  if (comments.length <= count) return [comments, null]
  return [
    order === 'newest first' ? comments.slice(0, count) : comments.slice(-count),
    <Button key="earlier" size="sm" className="self-center" onClick={() => setCount(count + more)}>
      {t('show-earlier-comments')}
    </Button>,
  ]
}
