import { LinkFloatingToolbar } from './LinkFloatingToolbar.tsx'
import { LinkPreview } from './LinkPreview.tsx'

/** What belongs to links. There is one for the editor, and none for each link. */
export const LinkTools = () => (
  <>
    <LinkPreview />
    <LinkFloatingToolbar />
  </>
)
