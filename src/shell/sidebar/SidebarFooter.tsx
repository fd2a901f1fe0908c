import { FeedbackWidget } from '../../feedback/FeedbackWidget.tsx'
import { FeatureRequestBoard } from '../../feedback/requests/FeatureRequestBoard.tsx'
import { useMediaQuery, wideScreen } from '../../platform/useMediaQuery.ts'
import { ReleaseNotesDialog } from '../updates/releaseNotes/ReleaseNotesDialog.tsx'
import { UpdateNotice } from '../updates/UpdateNotice.tsx'

/** Release notes, feature requests and feedback. */
export function SidebarFooter() {
  const isWide = useMediaQuery(wideScreen)
  return (
    <div className="sidebar-footer">
      {isWide && <UpdateNotice />}
      {/* Mounted together with the notice that opens it: an early click would find no listener. */}
      <ReleaseNotesDialog />
      <div className="ms-auto flex">
        <FeatureRequestBoard />
        <FeedbackWidget />
      </div>
    </div>
  )
}
