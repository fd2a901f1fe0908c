import type { ComponentProps } from 'react'
import { PageLink } from '../../../ui/controls/PageLink.tsx'
import { featureKeyForPath } from '../../root/featureKeyForPath.ts'
import { useFeatureExposure } from '../useFeatureExposure.ts'

/** A link whose use is counted where it leads to a feature. */
export function NavLink({ onClick, ...link }: ComponentProps<typeof PageLink>) {
  const { ref, onClick: countClick } = useFeatureExposure(featureKeyForPath(link.to), 'mobile_nav')
  return (
    <PageLink
      {...link}
      ref={ref}
      onClick={(event) => {
        countClick()
        onClick?.(event)
      }}
    />
  )
}
