import { ImportPrompt } from '../../transfer/import/ImportPrompt.tsx'
import { NoticeHost } from '../../ui/overlays/notices/NoticeHost.tsx'
import { ReleaseNotesDialog } from '../updates/releaseNotes/ReleaseNotesDialog.tsx'
import { UpdatePrompt } from '../updates/UpdatePrompt.tsx'

/** The notices above every page, and the dialogs that say what is new. */
export const Notices = () => (
  <>
    <NoticeHost>
      <ImportPrompt />
    </NoticeHost>
    <ReleaseNotesDialog />
    <UpdatePrompt />
  </>
)
