/*
 * Renders a spinner strip and, below it, a message for an empty list. The two flags work
 * independently: both parts can show at once, or neither, and the wrappers stay in the page either
 * way.
 */
import { useTranslation } from '../../../texts/useTranslation.ts'
import { Icon } from '../../icons/Icon.tsx'
import { classes } from '../classes.ts'
import { LoadingIcon } from './LoadingIcon.tsx'

interface LoadingEmptyStateProps {
  isLoading?: boolean
  isEmpty?: boolean
  /**
   * A translated text stands in when this is undefined; an empty string is kept and shows the icon
   * alone.
   */
  emptyMessage?: string
  className?: string
  /** Positions the message absolutely instead of in the flow. */
  isAbsolute?: boolean
}

/** Shown above a loading list, or in place of an empty one. */
export function LoadingEmptyState({
  isLoading = false,
  isEmpty = false,
  emptyMessage,
  className,
  isAbsolute = true,
}: LoadingEmptyStateProps) {
  const { t } = useTranslation()
  // The strip keeps its element so that its height can animate between 0 and 30px; the spinner
  // itself goes at once. The status element also stays, because screen readers announce changes
  // inside a live region that is already there.
  return (
    <div className={classes('flex flex-col items-center text-muted', className)}>
      <div
        className={classes(
          'flex items-center justify-center overflow-hidden transition-[height] duration-(--duration-calm) ease-out',
          isLoading ? 'h-[30px]' : 'h-0',
        )}
      >
        {isLoading && <LoadingIcon size={24} />}
      </div>
      <div role="status">
        {isEmpty && (
          <p
            className={classes(
              'text-balance px-6 text-center font-semibold',
              isAbsolute && 'absolute inset-x-0 top-[40%]',
            )}
          >
            <Icon icon="hugeicons:coffee-02" width={24} className="me-2 inline-block align-middle" />
            {emptyMessage ?? t('no-data-here-well-then-time-to-write-a-note')}
          </p>
        )}
      </div>
    </div>
  )
}
