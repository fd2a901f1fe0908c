import { FeedbackWidget } from '../../feedback/FeedbackWidget.tsx'
import { FeatureRequestBoard } from '../../feedback/requests/FeatureRequestBoard.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { ReleaseNotesDialog } from '../updates/releaseNotes/ReleaseNotesDialog.tsx'
import { UpdateNotice } from '../updates/UpdateNotice.tsx'

/** What is new, and where people say what they miss. */
export function SidebarFooter() {
  const isWide = useMediaQuery(wideScreen)
  return (
    <div className="sidebar-footer">
      {isWide && <UpdateNotice />}
      {/* Mounts with the notice that opens it, or a quick press would find nobody listening. */}
      <ReleaseNotesDialog />
      <div className="ms-auto flex">
        <FeatureRequestBoard />
        <FeedbackWidget />
      </div>
    </div>
  )
}
