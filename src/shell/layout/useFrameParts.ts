import { useLocation } from 'react-router'
import { pageAt } from '../../screens/pages.tsx'
import type { FramePart } from '../../screens/widgets.tsx'

/** Those parts of the frame that the current page has. */
export function useFrameParts<Part extends FramePart>(parts: readonly Part[]): readonly Part[] {
  const { pathname } = useLocation()
  const page = pageAt(pathname)
  return parts.filter(({ isOn }) => !isOn || (page !== undefined && isOn(page)))
}
