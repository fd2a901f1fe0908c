import { useLayoutEffect, useRef } from 'react'
import { inlineSign } from '../../platform/inlinePosition.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { dropTarget, type ItemDrag } from '../browser/dragRecords.ts'
import type { FolderCrumb } from './folderPaths.ts'

interface ResourceBreadcrumbsProps {
  crumbs: readonly FolderCrumb[]
  onNavigate: (path: string) => void
  /** Files and folders can be dropped on each segment. */
  drag?: ItemDrag
}

export function ResourceBreadcrumbs({ crumbs, onNavigate, drag }: ResourceBreadcrumbsProps) {
  const { t } = useTranslation()
  const bar = useRef<HTMLElement>(null)
  const openPath = crumbs.at(-1)?.path
  // On phones, the last segment would be out of view. The bar gets narrower when the file count appears.
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls whenever another folder opens
  useLayoutEffect(() => {
    const element = bar.current
    if (!element) return
    const sizes = new ResizeObserver(() => element.scrollTo({ left: element.scrollWidth * inlineSign() }))
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [openPath])
  return (
    <nav ref={bar} aria-label={t('folders')} className="resource-crumbs">
      {crumbs.map(({ path, name }, index) => (
        <span key={path} className="contents">
          {index > 0 && <Icon icon="tabler:chevron-right" width={14} className="text-muted" />}
          <button
            type="button"
            disabled={index === crumbs.length - 1}
            aria-current={index === crumbs.length - 1 ? 'page' : undefined}
            title={name}
            onClick={() => onNavigate(path)}
            {...(drag && dropTarget(path, drag))}
          >
            {index === 0 && <IconlyFlatIcon name="home" width={16} />}
            <bdi className="truncate">{index === 0 ? t('resources') : name}</bdi>
          </button>
        </span>
      ))}
    </nav>
  )
}
