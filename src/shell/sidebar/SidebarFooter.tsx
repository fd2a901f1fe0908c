import { FeedbackWidget } from '../../feedback/FeedbackWidget.tsx'
import { FeatureRequestBoard } from '../../feedback/requests/FeatureRequestBoard.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { UpdateNotice } from '../updates/UpdateNotice.tsx'

/** What is new, and where people say what they miss. */
export function SidebarFooter() {
  const isWide = useMediaQuery(wideScreen)
  return (
    <div className="sidebar-footer">
      {isWide && <UpdateNotice />}
      <div className="ms-auto flex">
        <FeatureRequestBoard />
        <FeedbackWidget />
      </div>
    </div>
  )
}
