import { ImportPrompt } from '../../transfer/import/ImportPrompt.tsx'
import { NoticeHost } from '../../ui/overlays/notices/NoticeHost.tsx'

/** The notices above every page. */
export const Notices = () => (
  <NoticeHost>
    <ImportPrompt />
  </NoticeHost>
)
