/*
 * Offers a link's address as an anchor that looks like an icon button and opens a new tab. The
 * href comes from the link plugin, and "noopener" gives the opened page no handle on this window.
 */
import { getLinkAttributes } from '@platejs/link'
import type { PlateEditor } from 'platejs/react'
import { useTranslation } from '../../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'
import type { Link } from '../../document.ts'

export function LinkOpenButton({ editor, link }: { editor: PlateEditor; link: Link }) {
  const { t } = useTranslation()
  return (
    <a
      href={getLinkAttributes(editor, link).href}
      target="_blank"
      rel="noopener noreferrer"
      aria-label={t('open-link-in-new-tab')}
      className="button"
      data-variant="ghost"
      data-size="icon"
      onPointerOver={(event) => event.stopPropagation()}
    >
      <IconlyFlatIcon name="arrow-up-right" width={18} />
    </a>
  )
}
