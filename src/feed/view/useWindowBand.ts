import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import type { WindowBand } from './feedColumns.ts'

export function useWindowBand(): WindowBand {
  const isMedium = useMediaQuery('(width >= 600px)')
  const isWide = useMediaQuery(wideScreen)
  const isWider = useMediaQuery('(width > 768px)')
  const isWidest = useMediaQuery('(width > 1280px)')
  if (isWidest) return 'widest'
  if (isWider) return 'wide'
  if (isWide) return 'edge'
  return isMedium ? 'medium' : 'small'
}
