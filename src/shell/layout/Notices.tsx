import { ImportPrompt } from '../../transfer/import/ImportPrompt.tsx'
import { NoticeHost } from '../../ui/overlays/notices/NoticeHost.tsx'
import { UpdatePrompt } from '../updates/UpdatePrompt.tsx'

/** The notices above every page, and the offer of an update. */
export const Notices = () => (
  <>
    <NoticeHost>
      <ImportPrompt />
    </NoticeHost>
    <UpdatePrompt />
  </>
)
