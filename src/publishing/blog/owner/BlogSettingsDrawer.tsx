import type { BlogRecord } from '../../../contracts/publishing/blog.ts'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { whenOverlaysIdle } from '../../../ui/controls/back/OverlayBackManager.ts'
import { IconButton } from '../../../ui/controls/buttons/IconButton.tsx'
import { BackAwareDrawer } from '../../../ui/controls/panels/Drawer.tsx'
import { PanelBody, PanelHeader } from '../../../ui/controls/panels/Panel.tsx'
import { openAddress } from '../address.tsx'
import { blogPath } from '../blogLinks.ts'
import { BlogSettingsPage } from '../settings/BlogSettingsPage.tsx'
import type { BlogFormEvents } from '../settings/useBlogForm.ts'

interface BlogSettingsDrawerProps extends BlogFormEvents {
  /** Of the current URL. Saving another user name changes it. */
  slug: string
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
}

/** Blog settings with the blog as a live preview. */
export function BlogSettingsDrawer({
  slug,
  isOpen,
  onOpenChange,
  onPreview,
  onSaved,
}: BlogSettingsDrawerProps) {
  const { t } = useTranslation()
  async function close(saved: BlogRecord) {
    onSaved?.(saved)
    onOpenChange(false)
    if (saved.username === slug) return
    await whenOverlaysIdle()
    openAddress(blogPath(saved.username), { replace: true })
  }
  return (
    <BackAwareDrawer isOpen={isOpen} onOpenChange={onOpenChange} size="lg" hideCloseButton>
      <PanelHeader>{t('blog-settings')}</PanelHeader>
      <IconButton
        icon="tabler:x"
        tooltip="close-blog-settings"
        containerSize={40}
        classNames={{ base: 'panel-close' }}
        onClick={() => onOpenChange(false)}
      />
      <PanelBody>
        <BlogSettingsPage embedded homepageMode onPreview={onPreview} onSaved={close} />
      </PanelBody>
    </BackAwareDrawer>
  )
}
