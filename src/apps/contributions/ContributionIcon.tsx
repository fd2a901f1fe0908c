import { useQuery } from '@tanstack/react-query'
import { useId, useMemo } from 'react'
import { Icon } from '../../ui/icons/Icon.tsx'
import { entryMark, isUnderDevelopment } from '../marks/marketplaceAppMark.ts'
import { drawIcon } from '../remoteView/AppIcon.tsx'
import { safeIconSvg } from '../remoteView/safeIconSvg.ts'
import {
  contributionIconKey,
  contributionIconName,
  type IconEntry,
  loadContributionIcon,
  readContributionIcon,
} from './contributionIcons.ts'

interface ContributionIconProps {
  item: IconEntry
  className?: string
}

/** The icon of an App's entry: the picture of a first-party App, a built-in icon, or an icon from the App's release. */
export function ContributionIcon({ item, className }: ContributionIconProps) {
  const mark = entryMark(item)
  if (mark) return <img src={mark} alt="" width={20} height={20} draggable={false} className={className} />
  const isOwn = item.icon?.includes(':')
  if (isOwn && !isUnderDevelopment(item)) return <OwnIcon item={item} className={className} />
  return <Icon icon={contributionIconName(isOwn ? {} : item)} width={20} height={20} className={className} />
}

function OwnIcon({ item, className }: ContributionIconProps) {
  const { data: source } = useQuery({
    queryKey: ['contribution-icon', contributionIconKey(item)],
    queryFn: () => loadContributionIcon(item),
    initialData: () => readContributionIcon(item),
    staleTime: Number.POSITIVE_INFINITY,
    retry: false,
  })
  const id = useId()
  const icon = useMemo(() => source && safeIconSvg(source, `${id}-`), [source, id])
  if (!icon) return <Icon icon={contributionIconName({})} width={20} height={20} className={className} />
  return (
    <svg width={20} height={20} viewBox={icon.viewBox} fill="currentColor" className={className} aria-hidden>
      {drawIcon(icon)}
    </svg>
  )
}
