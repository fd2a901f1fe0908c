import { Link, type LinkProps, useResolvedPath } from 'react-router'
import { featureKeyForPath } from '../../root/featureKeyForPath.ts'
import { useFeatureExposure } from '../useFeatureExposure.ts'

/** A link whose use is counted where it leads to a feature. */
export function NavLink({ onClick, ...link }: LinkProps) {
  const { pathname } = useResolvedPath(link.to)
  const { ref, onClick: countClick } = useFeatureExposure(featureKeyForPath(pathname), 'mobile_nav')
  return (
    <Link
      {...link}
      ref={ref}
      onClick={(event) => {
        countClick()
        onClick?.(event)
      }}
    />
  )
}
