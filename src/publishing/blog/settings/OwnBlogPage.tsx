import { ScrollArea } from '../../../ui/controls/scrollArea/ScrollArea.tsx'
import { BlogSettingsPage } from './BlogSettingsPage.tsx'

/** The blog's settings as a page of the application. */
export const OwnBlogPage = () => (
  <ScrollArea className="h-full" fixMobileTopBar>
    <BlogSettingsPage />
  </ScrollArea>
)
